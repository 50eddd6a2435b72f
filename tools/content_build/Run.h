// Run: other programs, such as ffmpeg.
#pragma once

#include <cstdio>
#include <functional>
#include <string>
#include <vector>

// Runs a program to its end, with what `feed` writes as its input; throws unless it succeeds.
void Run(std::vector<std::string> command, const std::function<void(FILE*)>& feed = {});
