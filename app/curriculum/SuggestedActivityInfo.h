// SuggestedActivityInfo: something to do after a lesson, until the next one opens.
#pragma once

#include "app/curriculum/LessonRewards.h"
#include "app/media/SoundFileType.h"

class ObjectTemplate;

// Find: look for something at home, such as things that begin with a certain sound
ENUM(SuggestedActivityType, Book, Printable, Find, Game, Task)

struct SuggestedActivityInfo {
    SuggestedActivityType suggestedActivityType = SuggestedActivityType::Book;
    std::string activityDescription;
    Asset<BookDataObjectSO> bookDataObjectSO;
    Asset<MinigameDataObjectSO> minigameDataObjectSO; // for games and printables
    int lessonIndex = 0;                              // for tasks, along with taskIndex
    int taskIndex = 0;
    TaskType taskType = TaskType::AlphabetSong;        // that task's type, for its title
    SoundFileType soundFileType = SoundFileType::None; // the sound to look for at home
    Asset<Picture> picture;                            // for activities at home; a magnifying glass if null

    void Fields(Archive& archive);
};

// The same, as a card for the older pages.
struct PostLessonSuggestionInfo {
    std::string suggestionText;
    Asset<ObjectTemplate> suggestionTemplate;
    int taskParameter = 0; // the id of the book or game that it opens

    void Fields(Archive& archive);
};

// Activities that the content build generates for a lesson that doesn't suggest any. Each such lesson has a
// file of its own.
struct SuggestedActivitiesSO : DataAsset {
    static constexpr const char* ResourcesPath = "Lessons/Activities";

    std::vector<SuggestedActivityInfo> activities;

    void Fields(Archive& archive) override { archive(Content, activities); }
};
