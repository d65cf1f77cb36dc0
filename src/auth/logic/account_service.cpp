#include "auth/logic/account_service.h"

#include "auth/logic/input_rules.h"
#include "auth/logic/json.h"
#include "auth/logic/texts.h"
#include "base/strings.h"

#include <algorithm>
#include <set>

namespace auth {
namespace {

constexpr std::string_view kRegisterPath = "/account/registerjson";
constexpr std::string_view kAccountPath = "/account/me";

constexpr double kSuccess = 0;
constexpr double kNameTaken = 11;
constexpr double kAlreadyBound = 19;
constexpr double kGuestAccount = 26;

constexpr std::pair<double, int> kCommonHints[] = {
    {1, 413}, {2, 417}, {3, 418}, {4, 419},  {5, 420},  {6, 421},
    {7, 422}, {8, 423}, {9, 424}, {10, 425}, {12, 427},
};

// A kind of login name: its number in a form, and the hints that differ between the kinds.
struct Kind {
    std::string_view type;
    int takenHint;
    std::optional<int> alreadyBoundHint;
};

constexpr Kind kEmail{"1", 426, 435};
constexpr Kind kPhone{"2", 447, 435};
constexpr Kind kUserName{"3", 443, std::nullopt};
constexpr Kind kFormalCheck{"", 426, std::nullopt};

std::optional<int> hintOf(double code, const Kind& kind)
{
    for (const auto& [known, hint] : kCommonHints) {
        if (known == code)
            return hint;
    }
    if (code == kNameTaken)
        return kind.takenHint;
    return code == kAlreadyBound ? kind.alreadyBoundHint : std::nullopt;
}

// Every member that is a number counts as a result code.
std::set<double> resultCodes(std::string_view reply)
{
    std::set<double> codes;
    const auto members = parseJsonObject(reply).value_or(nlohmann::json::object());
    for (const auto& value : members) {
        if (value.is_number())
            codes.insert(value.get<double>());
    }
    return codes;
}

std::optional<int> checkNewUserName(std::string_view name, std::string_view password,
                                    std::string_view confirmation, OtherCharacters others)
{
    return password == confirmation ? checkUserName(name, others) : text::kPasswordsDiffer;
}

} // namespace

// A request that gives the account a login name.
struct AccountService::Request {
    const Kind& kind;
    const std::string& name;
    std::string_view path;
    native::FormFields form;
    bool isBind = true; // of the account behind the token, and not a new account
};

bool AccountService::registerUserName(std::string_view typedName, const std::string& password,
                                      const std::string& confirmation, Done done)
{
    const std::string name = lowerCase(typedName);
    if (!passes(checkNewUserName(name, password, confirmation, OtherCharacters::Refused)) ||
        name.empty())
        return false;

    const auto commit = [=, this] {
        mLogic.setPassport(name);
        mLogic.setPassword(password);
        mLogic.setIsVerifyAccountOk(true);
        mServices.clientRole.setIsRegisterOK();
        // The token belongs to the former account: the next login goes by name and password.
        mServices.clientRole.setToken("");
    };
    const native::FormFields form = {{"username", name},
                                     {"password", password},
                                     {"confirmpassword", confirmation},
                                     {"type", kUserName.type},
                                     {"ad", mServices.clientRole.getRuxaDataAd()},
                                     {"md", mServices.clientRole.getRuxaDataMd()},
                                     {"sd", mServices.clientRole.getRuxaDataSd()}};
    submit({kUserName, name, kRegisterPath, form, false}, commit, std::move(done));
    return true;
}

bool AccountService::bindGuestUserName(std::string_view typedName, const std::string& password,
                                       const std::string& confirmation, Done done)
{
    const std::string name = lowerCase(typedName);
    if (!passes(checkNewUserName(name, password, confirmation, OtherCharacters::PassedOver)) ||
        name.empty())
        return false;

    const auto commit = [=, this] {
        mLogic.setPassport(name);
        mLogic.setPassword(password);
        mServices.clientRole.setIsRegisterOK();
    };
    const native::FormFields form = {{"username", name},
                                     {"password", password},
                                     {"confirmpassword", confirmation},
                                     {"type", kUserName.type},
                                     {"access_token", mServices.clientRole.getToken()}};
    submit({kUserName, name, kRegisterPath, form}, commit, std::move(done));
    return true;
}

bool AccountService::bindGuestPhone(const std::string& phone, const std::string& code,
                                    const std::string& password, const std::string& confirmation,
                                    Done done)
{
    const native::FormFields form = {
        {"username", phone},    {"validatecode", code},
        {"password", password}, {"confirmpassword", confirmation},
        {"type", kPhone.type},  {"access_token", mServices.clientRole.getToken()}};
    submit({kPhone, phone, kRegisterPath, form}, {}, std::move(done));
    return true;
}

bool AccountService::bindGuestEmail(const std::string& address, const std::string& password,
                                    const std::string& confirmation, Done done)
{
    if (!passes(checkEmailAddress(address)))
        return false;
    const native::FormFields form = {{"username", address},
                                     {"password", password},
                                     {"confirmpassword", confirmation},
                                     {"type", kEmail.type},
                                     {"access_token", mServices.clientRole.getToken()}};
    submit({kEmail, address, kRegisterPath, form}, {}, std::move(done));
    return true;
}

bool AccountService::bindFormalPhone(const std::string& phone, const std::string& code, Done done)
{
    if (phone.empty()) {
        mServices.presenter.showFlowHint(text::kEnterPhoneNumber);
        return false;
    }
    submit({kPhone, phone, kAccountPath, {{"telno", phone}, {"validatecode", code}}}, {},
           std::move(done));
    return true;
}

bool AccountService::bindFormalEmail(const std::string& address, Done done)
{
    if (!passes(checkEmailAddress(address)))
        return false;
    submit({kEmail, address, kAccountPath, {{"email", address}}}, {}, std::move(done));
    return true;
}

bool AccountService::sendSmsCode(const std::string& phone)
{
    if (!passes(checkPhoneNumber(phone)))
        return false;
    mServices.net.sendProtocol(
        gate::SendSmsCode{.token = mServices.clientRole.getToken(), .telno = phone});
    return true;
}

void AccountService::onSmsCodeReply(const gate::SendSmsCodeRe& reply)
{
    if (reply.code == gate::SSCR_TelnoErr)
        mServices.presenter.showFlowHint(text::kBadPhoneNumber);
    else if (reply.code == gate::SSCR_NetErr)
        mServices.presenter.showFlowHint(text::kNetworkFailure);
}

bool AccountService::checkFormalAccount(std::function<bool()> isWanted,
                                        std::function<void(Verdict)> done)
{
    if (!mServices.clientRole.hadToken())
        return false;
    // Another account may be on its way in when the answer comes.
    const Credentials asker = mLogic.tokens();
    post(kAccountPath, {}, true, [=, this](const native::HttpReply& reply) {
        if (!isWanted() || mLogic.tokens() != asker)
            return;
        if (!reply.ok()) {
            mServices.presenter.showAlert(text::kNetworkFailure, {});
            return;
        }
        const auto members = parseJsonObject(reply.body);
        if (!members)
            return;
        // An account is not taken for a guest's just because the service had a fault.
        const auto code = members->value("error_code", nlohmann::json());
        if (code.is_number() && !passes(hintOf(code.get<double>(), kFormalCheck)))
            return;

        const auto isSet = [&](const char* name) {
            const auto value = members->value(name, nlohmann::json());
            return !value.is_null() && value != "";
        };
        constexpr const char* names[] = {"accountName", "telno", "email"};
        if (std::ranges::none_of(names, isSet)) {
            done(code == kGuestAccount ? Verdict::Guest : Verdict::Unchanged);
            return;
        }
        // The answer that bound the account may have been lost. The first name that it has counts.
        for (const char* name : names)
            mLogic.learnName(textMember(*members, name).value_or(""));
        done(Verdict::Formal);
    });
    return true;
}

void AccountService::lookUpAccount(std::function<void(const AccountRecord&)> done)
{
    post(kAccountPath, {}, true, [done = std::move(done)](const native::HttpReply& reply) {
        const auto members = reply.ok() ? parseJsonObject(reply.body) : std::nullopt;
        if (!members)
            return;
        AccountRecord record{textMember(*members, "accountName"), textMember(*members, "email"),
                             textMember(*members, "telno")};
        // Only false says that no number is bound; an empty text says nothing.
        if (members->value("telno", nlohmann::json()) == false)
            record.telno = "";
        else if (record.telno == "")
            record.telno.reset();
        record.isGuest = resultCodes(reply.body).contains(kGuestAccount);
        done(record);
    });
}

bool AccountService::passes(std::optional<int> hint)
{
    if (hint)
        mServices.presenter.showFlowHint(*hint);
    return !hint;
}

void AccountService::post(std::string_view path, const native::FormFields& form, bool withToken,
                          native::HttpClient::Completion completion)
{
    native::HttpRequest request{.url = mScon.accountAddress + std::string(path),
                                .form = native::encodeForm(form)};
    if (withToken)
        request.bearerToken = mServices.clientRole.getToken();
    mServices.http.send(request, std::move(completion));
}

void AccountService::submit(const Request& request, std::function<void()> commit, Done done)
{
    const auto read = [=, this, kind = request.kind, name = request.name,
                       isBind = request.isBind](const native::HttpReply& reply) {
        if (!reply.ok()) {
            if (isBind)
                mServices.presenter.showFlowHint(text::kNetworkFailure);
            return Outcome::HttpFailure;
        }
        const std::set<double> codes = resultCodes(reply.body);
        for (const double code : codes)
            passes(hintOf(code, kind));
        // One reply cannot both refuse and succeed.
        if (codes != std::set{kSuccess})
            return Outcome::Refused;

        if (commit)
            commit();
        if (!name.empty())
            mServices.settings.setText(setting::kUserName, name);
        mServices.presenter.showFlowHint(isBind ? text::kBound : text::kRegistered);
        return Outcome::Success;
    };
    // The answer to a double click's second request would be that the name is taken.
    const std::string form = native::encodeForm(request.form);
    if (!mUnderWay.insert(form).second)
        return;
    post(request.path, request.form, request.isBind,
         [=, this, done = std::move(done)](const native::HttpReply& reply) {
             mUnderWay.erase(form);
             done(read(reply));
         });
}

} // namespace auth
