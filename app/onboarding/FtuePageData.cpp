#include "app/onboarding/FtuePageData.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <algorithm>

DATA_ASSET(FtueResponsePageDataSO)
DATA_ASSET(FtueReviewPageDataSO)

const FtueResponsePageData*
FtueResponsePageDataSO::GetResponsePageData(FtueResponseSlideType slideType) const {
    for (auto& page : responsePages)
        if (page.slideType == slideType) return &page;
    Log::Error("No data for FtueResponseSlideType '{0}' found.", EnumName(slideType));
    return nullptr;
}

const FtueAnswerText* FtueResponsePageDataSO::GetAnswerText(std::string_view reply,
                                                            std::string_view answer) const {
    for (auto& text : answers)
        if (text.reply == reply && std::ranges::count(Words(text.answer), answer) > 0) return &text;
    return nullptr;
}
