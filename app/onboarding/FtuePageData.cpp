#include "app/onboarding/FtuePageData.h"

#include "engine/draw/Picture.h"

DATA_ASSET(FtueResponsePageDataSO)
DATA_ASSET(FtueReviewPageDataSO)
