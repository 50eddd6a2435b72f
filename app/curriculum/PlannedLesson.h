// PlannedLesson: a lesson's entry in Data/Curriculum.xml. The top of that file explains most attributes.
#pragma once

#include "app/base/VideoNameKey.h"
#include "engine/base/Fields.h"

ENUM(LessonType, Normal, Onboarding) // Onboarding: for grown-ups

struct PlannedLesson {
    int id = -1;
    LessonType type = LessonType::Normal;
    std::string region, sound, words, sight, about, home;
    VideoNameKey story = VideoNameKey::None;
    std::vector<VideoNameKey> videos; // films to download in advance, besides the story
    std::string book, game;           // resource paths
    std::string templateName;         // the file's name, if it isn't based on the id

    void Fields(Archive& archive) {
        EACH_FIELD(archive, id, type, region, sound, words, sight, about, home, story, videos, book, game);
        archive("template", templateName);
    }
};
