#include "app/games/word_building/WordBuildingUIManager.h"

#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/WordBuildingEvents.h"
#include "engine/ui/Button.h"

COMPONENT(WordBuildingUIManager)

void WordBuildingUIManager::Created() {
    ThemeManager::KeepFittedToScreen(uiDocument);
    auto button = uiDocument->Root()->Q<Button>("ExitButton");
    button->Clicked.Add(*this, [] { WordBuildingEvents::BackButtonPressed(); });
    WordBuildingEvents::SetBackButtonVisible.Add(*this, [button](bool on) { button->SetDisplayed(on); });
}
