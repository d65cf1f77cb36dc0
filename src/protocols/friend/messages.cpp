#include "protocols/friend/messages.h"

#include "protocols/codec.h"

protocols::Factory friendproto::factory()
{
    return protocols::factoryOf<CRequest>();
}
