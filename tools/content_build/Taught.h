// Taught: what a child can read after each lesson of the plan.
#pragma once

#include "engine/base/Xml.h"

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// The plan of all lessons. Throws what is misspelt in it, before anything is made up from the rest.
XmlElement ReadPlan(const std::filesystem::path& file, std::string_view content);

struct Taught {
    struct Word {
        std::string text;
        std::string marked; // as the plan has it: "ca*ke^"
        int lesson;         // counted from 1
        bool isByHeart;     // a sight word: its letters don't tell how it sounds
    };

    std::vector<std::string> lessons;  // their ids, in order
    std::vector<Word> words;           // as they come, each once
    std::map<std::string, int> sounds; // as the plan marks them, "m", "(sh)" or "a*", with their lessons
    std::map<std::string, int> games;  // by name, with the lessons that unlock them

    explicit Taught(const XmlElement& plan);
    int LessonOf(const std::string& sound) const; // one that never comes if it isn't taught
};

// A word of a text as lists have it: in small letters, without marks and punctuation.
std::string LettersOf(std::string_view word);
