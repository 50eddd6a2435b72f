#include "older/lessons/UIRewardContent.h"

COMPONENT(UIRewardContent)

void UIRewardContent::Fields(Archive& archive) {
    archive("imageA", ImageA);
    archive("imageB", ImageB);
    archive("imageC", ImageC);
    archive("textA", TextA);
}
