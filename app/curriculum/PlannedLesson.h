// PlannedLesson: a lesson's entry in the plan, Data/Curriculum.xml, as it is written there. The head of that
// file tells what each attribute means.
#pragma once

#include "app/base/VideoNameKey.h"
#include "engine/base/Fields.h"

ENUM(LessonType, Normal, Onboarding) // Onboarding: for grown-ups

struct PlannedLesson {
    int id = -1;
    LessonType type = LessonType::Normal;
    std::string region, sound, words, sight, about, home;
    VideoNameKey story = VideoNameKey::None;
    std::vector<VideoNameKey> videos;
    std::string book, game;   // their paths
    std::string templateName; // of its file, if that isn't called after the id

    void Fields(Archive& archive) {
        EACH_FIELD(archive, id, type, region, sound, words, sight, about, home, story, videos, book, game);
        archive("template", templateName);
    }
};
