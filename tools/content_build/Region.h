// Region: where the path of a part of the map runs, and who stands beside it.
#pragma once

struct Job;

// Writes down where the path of a region of the map runs, and where its friends and its props stand. A path
// on which the region's lessons have no room is refused, as are friends who stand in the way.
void MakeRegion(Job& job);
