// Region: a part of the map.
#pragma once

struct Job;

// Writes the course of the region's path, and the positions of its friends and props. Throws if the path
// has no room for all the region's lessons, or if a friend stands in the way.
void MakeRegion(Job& job);
