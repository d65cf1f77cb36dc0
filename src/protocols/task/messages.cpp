#include "protocols/task/messages.h"

#include "protocols/codec.h"

protocols::Factory task::factory()
{
    return protocols::factoryOf<STaskChange>();
}
