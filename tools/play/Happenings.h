// Happenings: events that interfere while a family uses the app: other devices, links, the network, the
// night.
#pragma once

#include <functional>
#include <vector>

class MemberServer;

struct Happening {
    const char* name;
    int chance;                                       // relative to the others'
    void (*begin)(MemberServer& server, int variant); // the variant can be any number

    static const std::vector<Happening>& All(); // the first one does nothing

    static void Schedule(double seconds, std::function<void()> action); // runs it after this time
    static bool IsAnyScheduled();
    static void CancelScheduled();
};
