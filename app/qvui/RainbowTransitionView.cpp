#include "app/qvui/RainbowTransitionView.h"

#include "app/base/TaskType.h"
#include "engine/base/Log.h"

#include <map>

static const std::map<QvColor, const char*> colors{{QvColor::Red, "red"},
                                                   {QvColor::Yellow, "yellow"},
                                                   {QvColor::Green, "green"},
                                                   {QvColor::Blue, "blue"},
                                                   {QvColor::Purple, "purple"},
                                                   {QvColor::Coal, "coal"},
                                                   {QvColor::GameWordPinatas, "game-word-pinatas"},
                                                   {QvColor::GameVavoroVazur, "game-hungry-cloud"},
                                                   {QvColor::GamePartyTime, "game-party-time"},
                                                   {QvColor::GameDozuzAvivu, "game-space-trace"}};
static const std::map<TaskType, const char*> taskColors{
    {TaskType::AlphabetSong, "alphabet-song"},
    {TaskType::NewLetter, "new-letter"},
    {TaskType::LetterReview, "letter-review"},
    {TaskType::BlendingLetters, "blending-letters"},
    {TaskType::SoundStory, "sound-story"},
    {TaskType::SayingSounds, "saying-sounds"},
    {TaskType::Rhyming, "rhyming"},
    {TaskType::SayingWords, "saying-words"},
    {TaskType::SpellingAndWriting, "writing"},
    {TaskType::Book, "book"},
    {TaskType::BookComprehension, "book-comprehension"},
    {TaskType::WordReading, "word-reading"},
    {TaskType::QuickCheck, "quick-check"},
    {TaskType::NewSound, "new-sound"},
    {TaskType::LetterWriting, "letter-writing"},
    {TaskType::ProgramOverview, "program-overview"},
    {TaskType::LessonsMadeEasy, "lessons-made-easy"},
    {TaskType::SoundSliders, "sound-sliders"},
    {TaskType::Spelling, "spelling"},
    {TaskType::WordParts, "word-parts"},
    {TaskType::HowToSoundSliders, "how-to-sound-sliders"},
    {TaskType::HowToSoundingOutWords, "how-to-sounding-out-words"}};

// White has no style class.
template <class T> static std::string ClassFor(T key, const std::map<T, const char*>& classes) {
    auto found = classes.find(key);
    return found == classes.end() ? "" : std::string("rainbow-takeover--") + found->second;
}

Task<> RainbowTransitionView::EngageRainbowTakeover(QvColor color) { return Engage(ClassFor(color, colors)); }
Task<> RainbowTransitionView::EngageRainbowTakeover(TaskType taskType) {
    if (IsGuide(taskType)) return Engage("rainbow-takeover--grownup");
    if (!taskColors.contains(taskType))
        Log::Info("RainbowTransitionView: GetStyleClassStringForTaskType: Unknown task type {}",
                  EnumName(taskType));
    return Engage(ClassFor(taskType, taskColors));
}

Task<> RainbowTransitionView::Engage(std::string colorClass) {
    int turn = NextTurn();
    // Removes the previous color. Classes() returns a copy, so the loop can change the element's own classes.
    for (const std::string& name : TopElement->Classes()) {
        const bool isColor =
            name.starts_with("rainbow-takeover--") && name != StyleClassConsts::RainbowTakeoverActive;
        if (isColor) TopElement->RemoveClass(name);
    }
    if (!colorClass.empty()) TopElement->AddClass(colorClass);
    Show();
    TopElement->SetTakesHitsInTree(true); // keeps taps from the page underneath
    const bool isLatestCall =
        co_await Pause(turn, QvuiGlobalSettings::ClassUpdatePreDelayDurationInMilliseconds);
    if (!isLatestCall) co_return;
    TopElement->AddClass(StyleClassConsts::RainbowTakeoverActive);
    co_await Transition(turn);
}

Task<> RainbowTransitionView::DisengageRainbowTakeover() {
    int turn = NextTurn();
    Show();
    TopElement->SetTakesHitsInTree(false);
    TopElement->RemoveClass(StyleClassConsts::RainbowTakeoverActive);
    co_await Transition(turn);
}
