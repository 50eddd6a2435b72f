// Masked: a body that was sent or received, made safe for logs and reports. Nobody can log in with it or
// learn who the family is, however broken the JSON is.
#pragma once

#include <string>

std::string Masked(std::string text);
