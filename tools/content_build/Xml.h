// Xml: parses documents, and reports what's broken, and where.
#pragma once

#include <filesystem>
#include <pugixml.hpp>
#include <string>

// Parses a file's text. If that fails, throws Broken with the file and line.
pugi::xml_document ParseDocument(const std::filesystem::path& file, const std::string& text);
