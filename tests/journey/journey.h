#pragma once

#include "support/game/game_test.h"

// The steps of a player's way behind the server selection.
class Journey : public GameTest {
protected:
    using GameTest::GameTest;

    const role::OwnRole& self() { return client().clientRole.getSelf(); }
    // "<name>.png" in the folder "journey" of the build's pictures.
    void keep(std::string_view name);
    void waitForNamed(std::string_view name);

    void launchToLeads();
    void hearTheGuide();
    // From the five heroes, through the show fight.
    void setOutWith(std::string_view heroButton);
    void playTheGuideFight();
    void waitForCity();

    // Enters the city as a player whose record on the server `change` has worked on, and who has
    // heard what the guide says of the map.
    void enterCityAs(const std::function<void(role::RoleInfo&)>& change = [](auto&) {});
    static void pass(role::RoleInfo& info, int firstStage, int lastStage, int stars);
};
