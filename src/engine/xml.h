#pragma once

#include "engine/color.h"
#include "engine/geometry.h"

#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class Resources;

// The mistakes found in one file, each as "file:line: what". Each is logged once, as it is found.
using XmlErrors = std::vector<std::string>;

// An element of a file in the house's XML syntax. It is a plain value that knows its file and
// line. A value of the wrong form is reported and read as absent, so readers need no error paths.
class XmlElement {
public:
    struct Attribute {
        std::string name;
        std::string value;
        mutable bool read = false;
    };

    // None, with the reason in the log and in `errors`, when the file is missing or not XML. Later
    // mistakes in its elements go to the same list.
    static std::optional<XmlElement> load(const Resources& resources, std::string_view path,
                                          std::shared_ptr<XmlErrors> errors = {});
    static std::optional<XmlElement> parse(std::string_view text, std::string_view fileName,
                                           std::shared_ptr<XmlErrors> errors = {});

    std::string name;
    std::vector<Attribute> attributes;
    std::vector<XmlElement> children;
    // The text between the tags, trimmed.
    std::string content;

    bool has(std::string_view attribute) const;
    bool wasRead(std::string_view attribute) const;
    std::string text(std::string_view attribute, std::string_view otherwise = {}) const;
    // Reports when it is missing.
    std::string required(std::string_view attribute) const;
    float number(std::string_view attribute, float otherwise = 0) const;
    int integer(std::string_view attribute, int otherwise = 0) const;
    // "true" or "false".
    bool flag(std::string_view attribute, bool otherwise = false) const;
    // Separated by blanks or commas.
    std::vector<float> numbers(std::string_view attribute) const;
    std::vector<std::string> words(std::string_view attribute) const;
    // "x y"; one number stands for both.
    Vec2 point(std::string_view attribute, Vec2 otherwise = {}) const;
    Size size(std::string_view attribute, Size otherwise = {}) const;
    // "left top right bottom"; one number stands for all.
    Insets insets(std::string_view attribute, Insets otherwise = {}) const;
    Color color(std::string_view attribute, Color otherwise = {}) const;
    // `choice("align", {{"left", Align::Left}, {"right", Align::Right}}, Align::Left)`
    template <class T>
    T choice(std::string_view attribute,
             std::initializer_list<std::pair<std::string_view, std::type_identity_t<T>>> choices,
             T otherwise) const
    {
        if (!has(attribute))
            return otherwise;
        std::string words;
        for (const auto& [word, value] : choices) {
            if (word == text(attribute))
                return value;
            words += (words.empty() ? "" : ", ") + std::string(word);
        }
        rejectValue(attribute, "one of " + words);
        return otherwise;
    }
    // A resource path below `resourceRoot` ("ui/" in screen documents). One that starts with "/",
    // or that exists only from the top, is taken from there.
    std::string path(std::string_view attribute, const Resources& resources) const;
    std::string resourceRoot;

    const XmlElement* child(std::string_view childName) const;
    void set(std::string_view attribute, std::string value);

    // "file:line".
    std::string where() const;
    void error(std::string_view message) const;
    // Reports every attribute that nobody has asked for: most likely a slip of the pen.
    void reportUnread() const;
    const XmlErrors& errors() const { return *mErrors; }

private:
    friend class XmlParser;

    const Attribute* find(std::string_view attribute) const;
    const std::string* value(std::string_view attribute) const;
    template <class Value, class Parse>
    Value parsed(std::string_view attribute, Value otherwise, std::string_view expected,
                 Parse parse) const;
    std::vector<float> tuple(std::string_view attribute, std::size_t count) const;
    void rejectValue(std::string_view attribute, std::string_view expected) const;

    std::shared_ptr<const std::string> mFile;
    int mLine = 0;
    std::shared_ptr<XmlErrors> mErrors;
};

// Numbers between blanks or commas; none if anything else stands there, or one beyond a million.
std::optional<std::vector<float>> parseNumbers(std::string_view text);

} // namespace engine
