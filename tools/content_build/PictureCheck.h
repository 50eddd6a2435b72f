// PictureCheck: finds misspelled names in a drawing, which would be ignored, and colors that aren't the
// app's.
#pragma once

#include <filesystem>
#include <pugixml.hpp>
#include <string>

void CheckPicture(const std::filesystem::path& file, const std::string& text, pugi::xml_node drawing);
