"""The codes that skills and their AI records share, as in src/cfg/enums.h."""

SELF, ENEMY = 1, 2
BUREAU_START, ATTACK, ATTACK_APPEND, BEAT_BACK, MANUAL, UNIQUE = 10, 30, 40, 50, 60, 70
