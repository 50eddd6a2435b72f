// ActivityData: one page of a task as its author wrote it. Each kind of page has a record of its own, named
// after its ActivityType in the files of lessons:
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
    std::string id;
    std::string activityTemplate; // a layout in place of its view's own
    bool requiresInputToComplete; // Next waits for the child
    GrownupInstructionsData grownupInstructionsData;
    TooltipType tooltipType = TooltipType::None;
    VideoNameKey videoNameKey = VideoNameKey::None; // of its film, which is fetched before the task begins
    // Words that the child reads on the page, as they are marked up in the lesson: the content build asks
    // whether they were taught.
    std::vector<std::string> textsForChild;

    // Set by whoever shows the page.
    Ref<LessonUserData> UserData;
    TaskType taskType = TaskType::AlphabetSong;

    virtual ~ActivityData() = default;
    ActivityType Type() const { return type; }
    virtual int PageCount() const { return 1; }
    virtual bool HandlesOwnPagination() const { return PageCount() > 1; }
    // The sounds that the page can play, with repeats.
    virtual std::vector<SoundFileType> GetRequiredSoundFiles() const;

    virtual void Read(Archive& archive);

protected:
    ActivityData(ActivityType kind, bool needsInput = false);
    // The sounds in the grown-up's prompts, then the given ones.
    std::vector<SoundFileType> PromptSoundsAnd(const std::vector<SoundFileType>& others) const;

private:
    ActivityType type;
};

// A kind of page that holds nothing but what its base holds.
template <ActivityType kind, class Base> struct ActivityDataOfKind : Base {
    ActivityDataOfKind() : Base(kind) {}
};

using ActivityKinds = Kinds<std::shared_ptr<ActivityData>>;
#define ACTIVITY(Record)                                                                                     \
    static const ActivityKinds kindOf##Record(                                                               \
        EnumName(Record().Type()),                                                                           \
        []() -> std::shared_ptr<ActivityData> { return std::make_shared<Record>(); });

// A page in a list of pages: its element's name tells the kind.
template <> struct Field<std::shared_ptr<ActivityData>> {
    static void Visit(Archive& archive, std::shared_ptr<ActivityData>& activity);
};
