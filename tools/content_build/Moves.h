// Moves: converts the moves of a figure's parts into animation clips.
#pragma once

#include "tools/content_build/Points.h"

#include <functional>
#include <map>
#include <pugixml.hpp>
#include <string>
#include <vector>

// Converts the moves in a figure's source into clips and layers. `fail` must throw the error.
std::string MakeMoves(pugi::xml_node figure,
                      const std::map<std::string, std::vector<std::string>>& moodsOfParts,
                      const std::function<void(pugi::xml_node at, const std::string& error)>& fail);
