"""What the guild's exercise and its stages give."""

from tablegen.table import Table, in_band

EXERCISE_MONEY = {
    1: 5000,
    11: 13427,
    31: 17543,
    41: 27452,
    51: 31475,
    61: 34247,
    71: 37724,
    81: 39243,
    91: 41774,
}
FIRST_STAGES_MONEY, STAGE_RATES = 10000, {9: 150, 17: 225, 25: 337.5}
GREEN_CORE = 10042


def tables():
    exercise = Table('cguildexercise', 'id exp reputation money numadd guildContribute')
    for n in range(1, 101):
        money = in_band(EXERCISE_MONEY, n)
        exercise.add(id=30000 + n, money=money, numadd=1000, guildContribute=80)

    stages = Table('cguildfuben', 'id fubenLv money reputation exp item:int[3] guildContribute')
    for level in range(1, 41):
        is_rated = level >= min(STAGE_RATES)
        stages.add(
            id=10000 + level,
            fubenLv=level,
            money=int(in_band(STAGE_RATES, level) * (level + 69)) if is_rated else FIRST_STAGES_MONEY,
            item=[GREEN_CORE] * 3,
            guildContribute=100 + 20 * ((level - 1) // 8),
        )
    return [exercise, stages]
