// Taught: what a child can read after each lesson of the plan.
#pragma once

#include "engine/base/Xml.h"

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// Reads the plan of all lessons. Throws if anything in it is misspelled, before anything is built from it.
XmlElement ReadPlan(const std::filesystem::path& file, std::string_view content);
// The content folder that a plan belongs to.
std::filesystem::path ContentFolderOf(const std::filesystem::path& plan);

struct Taught {
    struct Word {
        std::string text;
        std::string marked; // as written in the plan: "ca*ke^"
        int lesson;         // starting at 1
        bool isByHeart;     // a sight word, which isn't pronounced as spelled
    };

    std::vector<std::string> lessons;  // their ids, in order
    std::vector<Word> words;           // in order, without duplicates
    std::map<std::string, int> sounds; // as marked in the plan, "m", "(sh)" or "a*", with their lessons
    std::map<std::string, int> games;  // by name, with the lessons that unlock them

    explicit Taught(const XmlElement& plan);
    int LessonOf(const std::string& sound) const; // past the last lesson if it's never taught
};

// A word as it appears in lists: in lowercase, without marks or punctuation.
std::string LettersOf(std::string_view word);
