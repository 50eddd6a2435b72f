#include "app/canvas_widgets/PaleWhileOff.h"

COMPONENT(PaleWhileOff)
