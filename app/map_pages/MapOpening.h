// MapOpening: what the map begins with, one after the other: the film for a new family, or gifts and the
// question how the lesson went, messages that are due, Ruzu with what there is to do, the tabs, the link that
// has opened the app, reminders.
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

    Routine HandleStateFlags();
    Routine ShowStartupDialogs();
    Routine ProcessDeeplink();
    void FollowLink(DeeplinkDestination destination);
    Routine ShowToasterIfNecessary(bool hasGifts);

    Ref<MapTabsManager> tabs;
    Held<MapCover> cover; // until all that comes before the tabs is over
};
