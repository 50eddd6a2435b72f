#include "older/widgets/InteractionSettings.h"

DATA_ASSET(InteractionConfigSO)
