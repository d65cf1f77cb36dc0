#include "protocols/gate/messages.h"

#include "protocols/codec.h"

protocols::Factory gate::factory()
{
    return protocols::factoryOf<Challenge, Pubkey, Semkey, SemkeyOk, UserLogin, RapidRegister,
                                AccountInfo, Broken, KeepLive, VerifyAccount, SendSmsCode,
                                SendSmsCodeRe>();
}
