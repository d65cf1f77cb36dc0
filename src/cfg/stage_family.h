#pragma once

namespace cfg {

enum class StageFamily { None, Story, Guild, GuildWar, Biography, Trial, Gold, TeamScene, Zodiac };

// Families share their `fubenType` and most have no `chapterId`, so only its block of ids tells
// where a stage belongs. An id inside a block need not have a row.
constexpr StageFamily stageFamilyOf(int fubenId)
{
    constexpr struct {
        int first;
        int last;
        StageFamily family;
    } kBlocks[] = {
        {10001, 14999, StageFamily::Story},     {15001, 15499, StageFamily::Guild},
        {15501, 15999, StageFamily::GuildWar},  {16001, 16999, StageFamily::Biography},
        {17001, 17999, StageFamily::Trial},     {18001, 18499, StageFamily::Gold},
        {18501, 18999, StageFamily::TeamScene}, {19001, 19999, StageFamily::Zodiac},
    };
    for (const auto& block : kBlocks)
        if (fubenId >= block.first && fubenId <= block.last)
            return block.family;
    return StageFamily::None;
}

} // namespace cfg
