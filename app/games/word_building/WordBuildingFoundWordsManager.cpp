#include "app/games/word_building/WordBuildingFoundWordsManager.h"

#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/events/WordBuildingEvents.h"

COMPONENT(WordBuildingFoundWordsManager)

void WordBuildingFoundWordsManager::Fields(Archive& archive) {
    EACH_FIELD(archive, mainDocument, tabletOffsetY, tabletMinTopOffsetY);
}

void WordBuildingFoundWordsManager::Created() {
    heightInScene = GetObject()->localPosition.y;
    view = Make<WordBuildingFoundWordsView>(mainDocument->Root()->Q("FoundWords"));
    WordBuildingEvents::WordCompleted.Add(*this, [this](const std::string& word) { view->ShowWord(word); });
    WordBuildingEvents::DuplicateWordFound.Add(*this,
                                               [this](const std::string& word) { view->AnimateWord(word); });
    for (auto* event : {&WordBuildingEvents::LevelStarted, &WordBuildingEvents::LevelCompleted})
        event->Add(*this, [this] {
            view->Reset();
            view->SetTabletLayout(DeviceOrientationUtility::IsTablet());
        });
}

void WordBuildingFoundWordsManager::ApplyTabletLayout(float cameraOrthographicSize) {
    GetObject()->localPosition.y =
        std::min(heightInScene + tabletOffsetY, cameraOrthographicSize - tabletMinTopOffsetY);
}
