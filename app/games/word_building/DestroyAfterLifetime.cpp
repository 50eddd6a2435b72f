#include "app/games/word_building/DestroyAfterLifetime.h"

COMPONENT(DestroyAfterLifetime)
