#include "app/curriculum/TaskData.h"

#include "app/curriculum/ReadType.h"

// clang-format off
std::string TaskData::GetTaskName(TaskType type) {
    using enum TaskType;
    switch (type) {
    case AlphabetSong:             return "Alphabet Song";
    case NewLetter:                return "New Letter";
    case LetterReview:             return "Letter Review";
    case BlendingLetters:          return "Blending Letters";
    case SoundStory:               return "Sound Story";
    case SayingSounds:             return "Saying Sounds";
    case Rhyming:                  return "Rhyming";
    case SayingWords:              return "Saying Words";
    case SpellingAndWriting:       return "Spelling & Writing";
    case Book:                     return "Book";
    case BookComprehension:        return "Comprehension";
    case WordReading:              return "Word Reading";
    case QuickCheck:               return "Quick Check";
    case NewSound:                 return "New Sound";
    case LetterWriting:            return "Letter Writing";
    case ProgramOverview:          return "Program Overview";
    case LessonsMadeEasy:          return "Lessons Made Easy";
    case SoundSliders:             return "Sound Sliders";
    case Spelling:                 return "Spelling";
    case WordParts:                return "Word Parts";
    case HowToSoundSliders:        return "Sound Sliders";
    case HowToSoundingOutWords:    return "Sounding Out Words";
    case GrownupIntroduction:      return "Introduction";
    case GrownupSoundSliders:      return "Sound Sliders";
    case GrownupSoundingOutWords:  return "Sounding Out Words";
    case GrownupBooks:             return "Books";
    case GrownupSightWords:        return "Sight Words";
    case GrownupLongVowels:        return "Long Vowels";
    case GrownupDigraphs:          return "Digraphs";
    case OnboardingDefault: case OnboardingOneImage: break;
    }
    return "";
}
// clang-format on

std::string TaskData::GetShortTaskName(TaskType type) {
    return type == TaskType::BlendingLetters ? "Blend Sounds" : GetTaskName(type);
}

std::string TaskData::GetConditionalTaskPrefsKey(ConditionalTaskType type) {
    const bool isTutorial = type == ConditionalTaskType::SoundSlidersTutorial ||
                            type == ConditionalTaskType::SoundingOutWordsTutorial;
    return isTutorial ? EnumName(type) : "";
}

void TaskData::Read(Archive& archive) {
    ReadType(archive, type);
    EACH_FIELD(archive, id);
    archive("tutorial", conditionalTaskType);
    archive("skills", skillsLearned);
    archive(Content, activities);

    std::erase(activities, nullptr); // pages of an unknown type are null
    for (auto& activity : activities)
        for (SoundFileType sound : activity->GetRequiredSoundFiles()) requiredSoundFiles.push_back(sound);
}

void Field<std::shared_ptr<TaskData>>::Visit(Archive& archive, std::shared_ptr<TaskData>& task) {
    task = std::make_shared<TaskData>();
    Field<TaskData>::Visit(archive, *task);
}
