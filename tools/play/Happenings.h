// Happenings: events that interfere while a family uses the app: other devices, links, the network, the
// night.
#pragma once

#include <functional>
#include <vector>

class MemberServer;

struct Happening {
    const char* name;
    int chance;
    void (*begin)(MemberServer& server, int number); // the number selects a variant

    static const std::vector<Happening>& All(); // the first one does nothing

    static void Later(double seconds, std::function<void()> happens);
    static bool IsAnyToCome();
    static void Forget(); // drops pending ones
};
