#include "older/lessons/UILessonSuggestedTasks.h"

#include "app/grownups/GrownupGateSpawner.h"
#include "app/shell/AppManager.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "older/lessons/LessonContents.h"
#include "older/lessons/UIPostLessonSuggestedTaskCard.h"
#include "older/widgets/UIHelpers.h"

COMPONENT(UILessonSuggestedTasks)

const Messages& UILessonSuggestedTasks::Handlers() const {
    using Self = UILessonSuggestedTasks;
    static const Messages all{{"SuggestedTaskCardStartMsg", &Self::SuggestedTaskCardStartMsg},
                              {"SuggestedTaskBookCardMsg", &Self::SuggestedTaskBookCardMsg},
                              {"OnSuggestedTaskCardsTapped", &Self::OnSuggestedTaskCardsTapped},
                              {"OnCloseButtonClicked", &Self::OnCloseButtonClicked},
                              {"OnContinueButtonClicked", &Self::OnContinueButtonClicked},
                              {"OnViewLessonButtonClicked", &Self::OnViewLessonButtonClicked},
                              {"OnUnlockLessonSliderValueChanged", &Self::OnViewLessonButtonClicked}};
    return all;
}

void UILessonSuggestedTasks::Fields(Archive& archive) {
    EACH_FIELD(archive, suggestedTaskHolderObj, closeButtonObj, screenButtonObj, objsToToggleOnShow,
               closesToMap);
}

void UILessonSuggestedTasks::Show(Ref<Object> sheetOwner, const Lesson& rewardedLesson, bool showCloseButton,
                                  std::function<void()> onComplete) {
    const std::string path = rewardedLesson.GetContentsTemplateResourcesPath();
    const auto lesson = Resources::Load<ObjectTemplate>(path);
    if (!lesson) return Log::Error("The lesson has no contents '{}'", path);
    owner = sheetOwner;
    onHidden = std::move(onComplete);
    tapCardAlready = false;
    for (auto& object : objsToToggleOnShow) object->SetActive(false);
    cover = Make<MapCover>();
    GetObject()->SetActive(true);
    UIHelpers::Show(closeButtonObj, showCloseButton);
    LoadCards(*lesson->Prototype().Get<LessonContents>());
    SetRevealed(true);
}

void UILessonSuggestedTasks::LoadCards(const LessonContents& lesson) {
    suggestedTaskHolderObj->DestroyChildren();
    for (int slot = 0; slot < 3; ++slot) {
        const auto* suggestion = lesson.GetPostLessonSuggestionInfo(slot);
        if (!suggestion || !suggestion->suggestionTemplate) continue;
        const auto card = suggestion->suggestionTemplate->Instantiate(suggestedTaskHolderObj);
        card->Get<UIPostLessonSuggestedTaskCard>()->Show(suggestion->taskParameter,
                                                         suggestion->suggestionText);
    }
}

void UILessonSuggestedTasks::Hide(bool returnToMap) {
    if (returnToMap && owner) owner->Send("ReturnToLessonsMapMsg", false);
    GetObject()->SetActive(false);
    const auto callback = std::exchange(onHidden, {});
    if (callback) callback();
}

void UILessonSuggestedTasks::Disabled() {
    cover = nullptr;
    for (auto& object : objsToToggleOnShow)
        if (object) object->SetActive(true);
}

// --- Choosing ---

void UILessonSuggestedTasks::Choose(const std::string& message, const std::any& item) {
    if (tapCardAlready) return;
    tapCardAlready = true;
    if (owner)
        owner->Send(message, item);
    else
        GetObject()->Send(message, item, Object::Reach::Ancestors);
}

void UILessonSuggestedTasks::SuggestedTaskCardStartMsg(std::string gameToStart) {
    if (tapCardAlready || gameToStart.empty()) return;
    if (!LowerAscii(gameToStart).starts_with("printable_"))
        return Choose("SuggestedTaskCardGameStartMsg", gameToStart);
    GrownupGateSpawner::I().SpawnGrownupGate([] { Device::I().OpenUrl(AppManager::AppResourceUrl()); },
                                             GrownupGateAnalyticsDestination::PrintablesWebpageAccess, false);
}

void UILessonSuggestedTasks::SuggestedTaskBookCardMsg(int bookNumber) {
    Choose("SuggestedTaskBookReadMsg", bookNumber);
}

void UILessonSuggestedTasks::SetRevealed(bool isRevealed) {
    suggestedTasksRevealed = isRevealed;
    GetObject()->Get<Animator>()->Play(suggestedTasksRevealed ? "Reveal" : "Hide");
    screenButtonObj->SetActive(suggestedTasksRevealed);
}
