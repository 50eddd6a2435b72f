#include "app/spare/LoadingScreenTipQuotes.h"

DATA_ASSET(LoadingScreenTipQuotes)
