#include "protocols/chatproto/messages.h"

#include "protocols/codec.h"

protocols::Factory chatproto::factory()
{
    return protocols::factoryOf<CChatMsg>();
}
