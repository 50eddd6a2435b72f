#include "app/companions/PlacementAssessmentData.h"

#include "engine/base/Log.h"
#include "engine/device/Language.h"

DATA_ASSET(PlacementAssessmentEndScreenSo)
DATA_ASSET(PlacementAssessmentSlideSo)

std::string GetDirectionString(PlacementAssessmentMovementDirection direction) {
    static constexpr const char* words[] = {"start at", "skip to", "stay at", "go back to"};
    return words[int(direction)];
}

std::vector<SoundFileType> PlacementAssessmentCarouselSlideData::SoundsOf(const std::string& letters) {
    std::vector<SoundFileType> sounds;
    for (char letter : letters) {
        auto sound = FindEnum<SoundFileType>(Language::Upper(std::string(1, letter)));
        if (!sound) Log::Error("Could not parse character '{}' to SoundFileType enum", letter);
        sounds.push_back(sound.value_or(SoundFileType::None));
    }
    return sounds;
}
