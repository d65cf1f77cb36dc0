/*
 * Turns the text lines of a recorded fight into typed values, and events and own numbers back into
 * such lines. `readLine` parses a line as JSON, and `readContent` picks its type by the key it
 * finds, with `readCall` for the calls. In the other direction both `textOf` functions build JSON
 * and pass it through `spaced`. `sameEvent` compares two event lines by their text first and by
 * their parsed content only if the texts differ.
 */
#include "fights/lines.h"

#include "fights/json.h"

namespace fights {
namespace {

struct CallForm {
    std::string_view text;
    Call::Name name;
    std::size_t argumentCount;
};

constexpr CallForm kCallForms[] = {
    {"nextTo", Call::nextTo, 0},
    {"autoSkillTriggleAi", Call::autoSkillTriggleAi, 4},
    {"autoSkillValide", Call::autoSkillValide, 3},
    {"playManualSkill", Call::playManualSkill, 3},
    {"playUniqueSkill", Call::playUniqueSkill, 3},
};

bool readCall(const Json& json, Call& call)
{
    std::string name;
    // The caller has checked that the key is there. A value that is no string leaves `name` empty,
    // which matches no form.
    fromJson(json["call"], name);
    const CallForm* form = std::ranges::find(kCallForms, name, &CallForm::text);
    const Json arguments = json.value("args", Json::array());
    if (form == std::end(kCallForms) || !arguments.is_array() ||
        arguments.size() != form->argumentCount)
        return false;

    call.name = form->name;
    const auto read = [&](std::size_t place, auto& value) {
        // A place past the given arguments counts as read and keeps its default: a call of
        // `playManualSkill` has three, so `beforeSrc` stays false.
        return place >= arguments.size() || fromJson(arguments[place], value);
    };
    return read(0, call.fighterId) && read(1, call.skillId) && read(2, call.timePoint) &&
           read(3, call.beforeSrc);
}

bool readContent(const Json& json, Line& line)
{
    if (json.contains("event")) {
        // The fields of an event are not checked here; the line keeps its text for the comparison.
        line.content = Expected{};
        return true;
    }
    if (json.contains("call"))
        return readCall(json, line.content.emplace<Call>());
    if (json.contains("numbers"))
        return fromJson(json["numbers"], line.content.emplace<Numbers>());
    if (json.contains("own"))
        return fromJson(json["own"], line.content.emplace<Own>().numbers);
    if (json.contains("bureau"))
        return fromJson(json["bureau"], line.content.emplace<fight::SStartBureau>());
    if (!json.contains("start"))
        return false;
    Start& start = line.content.emplace<Start>();
    return fromJson(json["start"], start.message) &&
           fromJson(json.value("autoMode", Json(false)), start.autoMode);
}

// A blank after every separator. The lines written here hold no free text that could contain one.
std::string spaced(const Json& json)
{
    std::string text;
    for (const char letter : json.dump()) {
        text += letter;
        if (letter == ',' || letter == ':')
            text += ' ';
    }
    return text;
}

// The same without the fields that hold what a fresh record holds.
nlohmann::json withoutDefaults(nlohmann::json json)
{
    if (!json.is_object())
        return json;
    nlohmann::json kept = nlohmann::json::object();
    for (auto& [name, field] : json.items()) {
        nlohmann::json value = withoutDefaults(std::move(field));
        // Inner records are reduced first, so one that held only zeros is empty by now and goes
        // too: {"a": {"b": 0}, "c": 1} is left as {"c": 1}.
        if (value != 0 && !(value.is_structured() && value.empty()))
            kept[name] = std::move(value);
    }
    return kept;
}

} // namespace

std::optional<Line> readLine(std::string_view text)
{
    Line line{std::string(text)};
    if (text.find_first_not_of(" \t\r") == text.npos)
        return line;
    // With exceptions turned off, broken JSON parses to a discarded value that contains no key, so
    // it ends as nothing too.
    if (!readContent(Json::parse(text, nullptr, false), line))
        return std::nullopt;
    return line;
}

std::string textOf(const fight::Event& event)
{
    return std::visit(
        [](const auto& record) {
            Json json = {{"event", record.getName()}};
            json.update(toJson(record));
            return spaced(json);
        },
        event);
}

std::string textOf(const Own& own)
{
    return spaced({{"own", own.numbers}});
}

bool sameEvent(std::string_view one, std::string_view other)
{
    return one == other || withoutDefaults(nlohmann::json::parse(one, nullptr, false)) ==
                               withoutDefaults(nlohmann::json::parse(other, nullptr, false));
}

} // namespace fights
