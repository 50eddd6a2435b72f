#include "app/spare/GrownupSO.h"

DATA_ASSET(GrownupSO)
