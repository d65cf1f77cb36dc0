#include "protocols/ranklist/messages.h"

#include "protocols/codec.h"

protocols::Factory ranklist::factory()
{
    return protocols::factoryOf<CRanklist, SRanklist>();
}
