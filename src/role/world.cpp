#include "role/world.h"

namespace role {

void World::returnToServerSelect() const
{
    if (mLogin.returnToServerSelect)
        mLogin.returnToServerSelect();
}

void World::playBattle(std::uint64_t reportId) const
{
    if (mPlayBattle)
        mPlayBattle(reportId);
}

void World::enter() const
{
    for (const Action& observer : mEnterObservers)
        observer();
}

void World::tryResumeBattle() const
{
    if (mResumeBattle)
        mResumeBattle();
}

void World::leave() const
{
    for (const Action& observer : mLeaveObservers)
        observer();
}

} // namespace role
