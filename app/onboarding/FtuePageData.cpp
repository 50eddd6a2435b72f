#include "app/onboarding/FtuePageData.h"

#include "engine/base/Log.h"

DATA_ASSET(FtueResponsePageDataSO)
DATA_ASSET(FtueReviewPageDataSO)

const FtueResponsePageData*
FtueResponsePageDataSO::GetResponsePageData(FtueResponseSlideType slideType) const {
    for (auto& page : responsePages)
        if (page.slideType == slideType) return &page;
    Log::Error("No data for FtueResponseSlideType '{0}' found.", EnumName(slideType));
    return nullptr;
}
