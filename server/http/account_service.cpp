/*
 * Registers accounts, binds guests, and shows an account or adds an e-mail address or phone number
 * to it. serveAccount picks the handler by path and runs it inside one database transaction. The
 * handlers decode the form in the body and let claim test the login name; claim changes only the
 * account in memory, so its callers must save it afterwards. Outcomes travel as a Code in
 * "error_code" under HTTP status 200, while a successful lookup returns the account's fields
 * instead.
 */
#include "server/http/account_service.h"

#include "base/strings.h"
#include "wire/digest.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace server {
namespace {

enum Code {
    Done = 0,
    PasswordsDiffer = 1,
    FieldMissing = 2,
    BadPassword = 3,
    UnknownKind = 4,
    BadEmail = 5,
    BadUserName = 6,
    BadPhoneNumber = 7,
    WrongPhoneCode = 8,
    ExpiredPhoneCode = 9,
    UnknownToken = 10,
    Taken = 11,
    ServiceFailed = 12,
    AlreadyBound = 19,
    IsGuest = 26,
};

using Form = std::map<std::string, std::string>;

// Turns "+" into a space and "%41" into "A", stepping over the two digits. A "%" with fewer than
// two characters behind it stays as it is.
std::string percentDecoded(std::string_view text)
{
    std::string plain;
    for (const char *at = text.data(), *end = at + text.size(); at != end; ++at) {
        unsigned char byte = *at == '+' ? ' ' : *at;
        if (*at == '%' && end - at > 2 && std::from_chars(at + 1, at + 3, byte, 16).ptr == at + 3)
            at += 2;
        plain += static_cast<char>(byte);
    }
    return plain;
}

// Splits before it decodes, so an encoded "&" or "=" stays part of its value. Pieces without "="
// are dropped, and the last of several equal names wins.
Form parseForm(std::string_view body)
{
    Form form;
    for (std::string_view pair : split(body, '&'))
        if (const std::size_t sign = pair.find('='); sign != pair.npos)
            form[percentDecoded(pair.substr(0, sign))] = percentDecoded(pair.substr(sign + 1));
    return form;
}

bool isUserName(std::string_view name)
{
    // Digits sort below 'a', so the test of the first letter refuses names that begin with a
    // digit. The length test has to come first, since front() needs a name that is not empty.
    return name.size() >= 3 && name.size() <= 30 && name.front() >= 'a' &&
           name.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789") == name.npos;
}

bool isEmail(std::string_view address)
{
    const auto halves = split(address, '@');
    // Two halves mean exactly one "@". Spaces, control characters and anything beyond ASCII are
    // refused.
    return address.size() <= 254 && halves.size() == 2 && !halves[0].empty() &&
           !halves[1].empty() &&
           std::ranges::all_of(address, [](char letter) { return letter > ' ' && letter < 127; });
}

// The three names by which an account can log in.
struct Kind {
    std::string_view type; // as a registration names it
    // A pointer to the member, so that the same code can read and fill whichever of the three
    // fields applies.
    std::string Account::* field;
    bool (*isValid)(std::string_view);
    Code whenInvalid;
};

constexpr Kind kEmail{"1", &Account::email, isEmail, BadEmail};
constexpr Kind kPhone{"2", &Account::telno, isPhoneNumber, BadPhoneNumber};
constexpr Kind kUserName{"3", &Account::name, isUserName, BadUserName};

// Puts the login name into the account, if it may have it.
Code claim(Game& game, Account& account, const Kind& kind, const std::string& login, Form& form)
{
    if (!kind.isValid(login))
        return kind.whenInvalid;
    if (!(account.*kind.field).empty())
        return AlreadyBound;
    if (game.accounts.isTaken(login))
        return Taken;
    // Compares addresses, not contents: callers must pass the constant kPhone itself, since a copy
    // of it would skip the check of the code.
    if (&kind == &kPhone) {
        const auto verdict = game.phoneCodes.check(account.id, login, form["validatecode"]);
        if (verdict != PhoneCodes::Verdict::Right)
            return verdict == PhoneCodes::Verdict::Wrong ? WrongPhoneCode : ExpiredPhoneCode;
    }
    account.*kind.field = login;
    return Done;
}

// Without a token a new account; with one, the guest behind it gets a name and a password.
Code registerOrBind(Game& game, const HttpRequest& request)
{
    Form form = parseForm(request.body);
    // The reference stays valid although later lookups with [] may add fields, because a std::map
    // does not move its elements. A missing field reads as an empty string.
    const std::string& password = form["password"];
    const Kind* kind = nullptr;
    for (const Kind* known : {&kEmail, &kPhone, &kUserName})
        if (form["type"] == known->type)
            kind = known;

    if (form["username"].empty() || password.empty())
        return FieldMissing;
    if (!kind)
        return UnknownKind;
    if (password != form["confirmpassword"])
        return PasswordsDiffer;
    if (password.size() < 6 || password.size() > 30)
        return BadPassword;

    // A form that holds "access_token" counts as a bind even when the request has no bearer token,
    // so it never creates a new account. The lookup itself uses only the bearer token.
    const bool isBind = !request.token.empty() || form.contains("access_token");
    auto account = isBind ? game.accounts.byToken(request.token) : Account{};
    if (!account)
        return UnknownToken;
    const std::string login = lowerCase(form["username"]);
    const std::string digest = wire::md5sum(password);
    // Nothing has been saved yet at this point, so no account can end up with an empty digest.
    if (digest.empty())
        throw StoreError("MD5 is not available");
    if (!account->isGuest()) {
        // The answer to the same request may have been lost.
        const bool isRepeated =
            (*account).*kind->field == login && game.accounts.byPassword(login, digest);
        return isRepeated ? Done : AlreadyBound;
    }
    // Done is 0, so every refusal counts as true and leaves before anything is stored.
    if (const Code code = claim(game, *account, *kind, login, form))
        return code;

    // A new account is created only once its name has been accepted; a bind keeps the id of the
    // guest. The id must be set before the two calls below, which store the name and the password
    // under it.
    if (!isBind)
        account->id = game.accounts.create().id;
    game.accounts.save(*account);
    game.accounts.setPassword(*account, digest);
    return Done;
}

// Takes the form by value because its lookups, here and in claim, may insert missing fields. With
// both "telno" and "email" present, the phone number is used and the address ignored.
Code addToFormalAccount(Game& game, Account& account, Form form)
{
    const bool isPhone = form.contains("telno");
    const Kind& kind = isPhone ? kPhone : kEmail;
    const std::string login = lowerCase(form[isPhone ? "telno" : "email"]);
    if (login.empty())
        return FieldMissing;
    // Has to come before claim, which would answer AlreadyBound for a field that is already
    // filled.
    if (account.*kind.field == login)
        return Done; // asked for again, since the answer was lost
    const Code code = claim(game, account, kind, login, form);
    if (code == Done)
        game.accounts.save(account);
    return code;
}

HttpReply replyWith(Code code)
{
    return {.body = nlohmann::json{{"error_code", code}}.dump()};
}

HttpReply serveMe(Game& game, const HttpRequest& request)
{
    using nlohmann::json;

    auto account = game.accounts.byToken(request.token);
    if (!account)
        return replyWith(UnknownToken);
    // Tested before the body is looked at, so a guest cannot add an address or number here; it has
    // to go through registerOrBind first.
    if (account->isGuest())
        return replyWith(IsGuest);
    if (!request.body.empty())
        return replyWith(addToFormalAccount(game, *account, parseForm(request.body)));
    return {.body = json{
                {"accountName", account->loginName()},
                {"email", account->email},
                {"telno", account->telno.empty() ? json(false) : json(account->telno)},
                {"emailVerified",
                 false}}.dump()};
}

} // namespace

bool setsPassword(const HttpRequest& request)
{
    return request.path == "/account/registerjson";
}

HttpReply serveAccount(Game& game, const HttpRequest& request)
{
    // Stays 404 when neither path matches.
    HttpReply reply{.status = 404};
    const bool isStored = game.database.transact([&] {
        if (setsPassword(request))
            reply = replyWith(registerOrBind(game, request));
        else if (request.path == "/account/me")
            reply = serveMe(game, request);
    });
    // If the transaction was not stored, the reply made inside it may report a success that never
    // happened, so it is replaced.
    return isStored ? reply : replyWith(ServiceFailed);
}

} // namespace server
