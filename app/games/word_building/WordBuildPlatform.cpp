#include "app/games/word_building/WordBuildPlatform.h"

#include "engine/base/Random.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(WordBuildPlatform)

void WordBuildPlatform::Fields(Archive& archive) {
    EACH_FIELD(archive, possiblePlatforms, entranceAnimationTime, entrancePosVerticalOffset, entranceScale);
}

int WordBuildPlatform::PickRandomPlatformExcept(int exceptIndex) {
    if (possiblePlatforms.empty()) return -1;
    const int picked = Random::IndexExcept(int(possiblePlatforms.size()), exceptIndex);
    for (auto& platform : possiblePlatforms)
        platform->SetActive(platform == possiblePlatforms[size_t(picked)]);
    return picked;
}

void WordBuildPlatform::Started() {
    auto object = GetObject();
    const float height = object->localPosition.y;
    const Vector3 scale = object->localScale;
    object->localPosition.y += entrancePosVerticalOffset;
    object->localScale = entranceScale;
    ObjectTweens::LocalPosition(object, &Vector3::y, height, entranceAnimationTime / 2);
    ObjectTweens::Scale(object, scale, entranceAnimationTime).SetEase(Ease::OutBack);
}
