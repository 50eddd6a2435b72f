// Moves: what the parts of a figure do, as clips of its animation.
#pragma once

#include "tools/content_build/Points.h"

#include <functional>
#include <map>
#include <pugixml.hpp>
#include <string>
#include <vector>

// The moves of a figure's source as clips and layers. Of each part, its moods are needed;
// what is wrong with a move is told through `fail`.
std::string MakeMoves(pugi::xml_node figure,
                      const std::map<std::string, std::vector<std::string>>& moodsOfParts,
                      const std::function<void(pugi::xml_node at, const std::string& error)>& fail);
