#include "strain_test.h"

namespace {

TEST_F(Strain, RandomTapsWithLostConnectionsAndServersLeadToNoDeadEnd)
{
    wander([&] {
        if (oneIn(50))
            client().net.fail(net::Failure::Dropped);
        if (oneIn(150))
            server.passTime(oneIn(4) ? 3 * 86'400 : dice.between(1, 4 * 3600));
        if (oneIn(80)) {
            const Fields before = fieldsOf(storedRole(roleId));
            server.stop();
            // Sometimes for longer than the client keeps trying.
            for (int tenths = oneIn(5) ? 900 : dice.between(0, 40); tenths > 0; --tenths)
                client().step(0.1);
            server.start();
            SCOPED_TRACE("a restart must neither give nor take");
            expectSame(fieldsOf(storedRole(roleId)), before);
        }
    });
}

} // namespace
