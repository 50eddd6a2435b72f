#include "app/onboarding/FtuePageData.h"

DATA_ASSET(FtueResponsePageDataSO)
DATA_ASSET(FtueReviewPageDataSO)
