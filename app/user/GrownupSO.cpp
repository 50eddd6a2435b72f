#include "app/user/GrownupSO.h"

DATA_ASSET(GrownupSO)
