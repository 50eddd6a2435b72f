// Happenings: what comes between a family and its app: other devices, links, the network, the night.
#pragma once

#include <functional>
#include <vector>

class MemberServer;

struct Happening {
    const char* name;
    int chance;
    void (*begin)(MemberServer& server, int number); // the number chooses one of several ways

    static const std::vector<Happening>& All(); // the first is none

    static void Later(double seconds, std::function<void()> happens);
    static bool IsAnyToCome();
    static void Forget(); // those to come
};
