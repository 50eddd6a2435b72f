// MapOpening: what happens when the map opens, in order: the film for new families, or the gifts and the
// survey about the lesson; pending messages; Ruzu with her activities; the tabs; the link that opened the
// app; reminders.
#pragma once

#include "engine/scene/Script.h"

class MapCover;
class MapTabsManager;
enum class DeeplinkDestination : int32_t;

class MapOpening : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, tabs); }

private:
    void Created() override;
    void Started() override { Start(HandleStateFlags()); }

    Routine HandleStateFlags(); // the whole opening, step by step
    Routine ShowStartupDialogs();
    Routine ProcessDeeplink();
    void FollowLink(DeeplinkDestination destination);
    // Greets someone who has just logged in, and reminds families whose email address is missing or wrong.
    Routine ShowToasterIfNecessary(bool hasGifts);

    Ref<MapTabsManager> tabs;
    Held<MapCover> cover; // hides the tabs and bars until it's their turn
};
