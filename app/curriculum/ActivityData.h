// ActivityData: one page of a task, as written by its author. Each type of page has its own record, which
// lesson files refer to by its ActivityType:
//
//     struct ActivityDataBook : ActivityData {
//         Asset<BookDataObjectSO> bookData;
//         ActivityDataBook() : ActivityData(ActivityType::Book, true) {} // Next waits for the child
//         void Read(Archive& archive) override; // also names what the child reads, in textsForChild
//     };
//     ACTIVITY(ActivityDataBook)   // in its source
//
// Pictures, clips and layouts are named by their resource paths and loaded when the page is built.
#pragma once

#include "app/base/TaskType.h"
#include "app/base/VideoNameKey.h"
#include "app/media/GrownupInstructionsData.h"
#include "app/media/TooltipType.h"
#include "engine/assets/Asset.h"
#include "engine/base/Fields.h"
#include "engine/base/Kinds.h"

class LessonUserData;

ENUM(ActivityType, None, Book, ComprehensionFind, ComprehensionQuestion, ComprehensionSorting,
     GraphemeDisplay, LetterDisplay, NewLetter, Reward, SoundSlider, TapSoundMultiple, TapSound,
     TracingAndWriting, Writing, Video, NewSound, SoundSliderOnboarding, OnboardingDefault,
     OnboardingOneImage, OnboardingThreeCol, OnboardingThreeCards, SoundSliderModeling,
     SoundSliderOnboardingModeling, ComprehensionMatchWord, Spelling, WordParts, OnboardingFourItem)

struct ActivityData {
    std::string id;               // the app doesn't use it
    std::string activityTemplate; // a layout to use instead of the view's default
    bool requiresInputToComplete; // Next waits for the child
    GrownupInstructionsData grownupInstructionsData;
    TooltipType tooltipType = TooltipType::None;
    VideoNameKey videoNameKey = VideoNameKey::None; // the page's film, which downloads before the task starts
    // The words the child reads on the page, with the lesson's markup. The content build checks that they've
    // been taught.
    std::vector<std::string> textsForChild;

    // Set by the code that shows the page.
    Ref<LessonUserData> UserData;
    TaskType taskType = TaskType::AlphabetSong;

    virtual ~ActivityData() = default;
    ActivityType Type() const { return type; }
    // To the child, an activity may be several pages, such as a word and then its forms with each prefix. If
    // HandlesOwnPagination is true, the activity's view turns them itself.
    virtual int PageCount() const { return 1; }
    virtual bool HandlesOwnPagination() const { return PageCount() > 1; }
    // The sounds the page can play, including repeats.
    virtual std::vector<SoundFileType> GetRequiredSoundFiles() const;

    virtual void Read(Archive& archive);

protected:
    ActivityData(ActivityType kind, bool needsInput = false);
    // The sounds in the grown-up's prompts, followed by the given ones.
    std::vector<SoundFileType> PromptSoundsAnd(const std::vector<SoundFileType>& others) const;

private:
    ActivityType type;
};

// A type of page that adds nothing to its base.
template <ActivityType kind, class Base> struct ActivityDataOfKind : Base {
    ActivityDataOfKind() : Base(kind) {}
};

using ActivityKinds = Kinds<std::shared_ptr<ActivityData>>;
#define ACTIVITY(Record)                                                                                     \
    static const ActivityKinds kindOf##Record(                                                               \
        EnumName(Record().Type()),                                                                           \
        []() -> std::shared_ptr<ActivityData> { return std::make_shared<Record>(); });

// Reads a page in a list. The name of its element is the type.
template <> struct Field<std::shared_ptr<ActivityData>> {
    static void Visit(Archive& archive, std::shared_ptr<ActivityData>& activity);
};
