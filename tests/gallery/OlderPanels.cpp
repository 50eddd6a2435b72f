// The older menu of games without the map that it belongs to.

#include "app/older/games/UIGamesSelection.h"
#include "engine/canvas/Canvas.h"
#include "engine/scene/ObjectTemplate.h"
#include "tools/play/Steps.h"

static std::string ShowGamesMenu(App&, PlayWords&) {
    const auto map = Object::New("Map");
    const auto canvas = map->Add<Canvas>();
    canvas->referenceSize = {2732, 2048};
    canvas->match = 0.5f;
    Resources::Load<ObjectTemplate>("Older/Games")->Instantiate(map)->Get<UIGamesSelection>()->Show(map);
    RunFor(1.5);
    return "";
}

static const PlaySteps steps{
    {"games-menu", "- shows the older menu of games, over whatever scene is there", &ShowGamesMenu},
};
