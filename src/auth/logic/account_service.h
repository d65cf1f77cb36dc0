#pragma once

#include "auth/logic/auth_logic.h"
#include "protocols/gate/messages.h"

#include <set>

namespace auth {

// What the service knows of the account behind the token. A member that the reply lacks is absent.
struct AccountRecord {
    std::optional<std::string> accountName;
    std::optional<std::string> email;
    std::optional<std::string> telno; // empty when none is bound
    bool isGuest = false;
};

// The client of the HTTP account service. It applies the input rules, shows the hints of rules and
// result codes, and commits a success to the account state, also when the screen that asked has
// closed since. A request answers whether it was sent; only then does `done` run, once. A form that
// waits for its answer is not sent again, and counts as sent.
class AccountService {
public:
    enum class Outcome { Success, Refused, HttpFailure };
    using Done = std::function<void(Outcome)>;

    enum class Verdict { Formal, Guest, Unchanged };

    AccountService(Services services, AuthLogic& logic, const ServerConfig& scon)
        : mServices(services), mLogic(logic), mScon(scon)
    {
    }

    // The name is lower-cased here; trimming is the screen's choice.
    bool registerUserName(std::string_view name, const std::string& password,
                          const std::string& confirmation, Done done);
    bool bindGuestUserName(std::string_view name, const std::string& password,
                           const std::string& confirmation, Done done);

    bool bindGuestPhone(const std::string& phone, const std::string& code,
                        const std::string& password, const std::string& confirmation, Done done);
    bool bindGuestEmail(const std::string& address, const std::string& password,
                        const std::string& confirmation, Done done);
    bool bindFormalPhone(const std::string& phone, const std::string& code, Done done);
    bool bindFormalEmail(const std::string& address, Done done);

    // Over the gate connection. The screen that is visible hands the reply to `onSmsCodeReply`.
    bool sendSmsCode(const std::string& phone);
    void onSmsCodeReply(const gate::SendSmsCodeRe& reply);

    // Asks only while a token is held. A failure gets its alert, and an error code its hint and no
    // verdict; either is dropped unless `isWanted`, and when another account is about to log in.
    // A formal account that was known as a guest's gets its name.
    bool checkFormalAccount(std::function<bool()> isWanted, std::function<void(Verdict)> done);

    // A failed look-up calls nothing.
    void lookUpAccount(std::function<void(const AccountRecord&)> done);

private:
    struct Request;

    bool passes(std::optional<int> hint);
    void post(std::string_view path, const native::FormFields& form, bool withToken,
              native::HttpClient::Completion completion);
    void submit(const Request& request, std::function<void()> commit, Done done);

    Services mServices;
    AuthLogic& mLogic;
    const ServerConfig& mScon;
    std::set<std::string> mUnderWay; // the forms that wait for an answer
};

} // namespace auth
