#include "app/canvas_widgets/InteractionSettings.h"

DATA_ASSET(InteractionConfigSO)
