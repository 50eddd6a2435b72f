// PictureCheck: finds what would be passed over in a drawing: misspelt words, and colours that aren't the
// app's.
#pragma once

#include <filesystem>
#include <pugixml.hpp>
#include <string>

void CheckPicture(const std::filesystem::path& file, const std::string& text, pugi::xml_node drawing);
