// Xml: reads documents, and tells their authors where one is broken.
#pragma once

#include <filesystem>
#include <pugixml.hpp>
#include <string>

// The document in a file's text. If it can't be read, Broken names the file and the line.
pugi::xml_document ParseDocument(const std::filesystem::path& file, const std::string& text);
