// Blueprints: lessons in the form that the older pages load, made from the same files as all others.
#pragma once

#include "tools/content_build/Job.h"

// Is handed the plan of all lessons, and calls for each that is written: "Lesson 7".
void EachBlueprint(const std::filesystem::path& plan, std::string_view content,
                   const std::function<void(std::string_view name, std::string_view text)>& blueprint);
