#include "app/spare/WordListSO.h"

DATA_ASSET(WordListSO)
