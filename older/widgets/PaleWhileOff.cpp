#include "older/widgets/PaleWhileOff.h"

COMPONENT(PaleWhileOff)
