// Run: runs other programs, such as ffmpeg.
#pragma once

#include <cstdio>
#include <functional>
#include <string>
#include <vector>

// Runs a program until it exits, with what `feed` writes as its input. Throws if it fails.
void Run(std::vector<std::string> command, const std::function<void(FILE*)>& feed = {});
