#pragma once
struct Job;

// Writes down where the path of a region of the map runs, and where its friends stand.
void MakeRegion(Job& job);
