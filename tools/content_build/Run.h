#pragma once
#include <string>
#include <vector>

// Runs a program to its end; throws unless it succeeds.
void Run(std::vector<std::string> command);
