// A step that calls a script's handler by name, for panels that the app never opens itself.

#include "engine/scene/Scenes.h"
#include "engine/scene/Script.h"
#include "tools/play/Steps.h"

static Ref<Object> FindObject(const std::string& name) {
    for (auto& root : Scenes::AllRoots()) {
        if (root->name == name) return root;
        if (const auto found = root->Find(name)) return found;
    }
    throw PlayError("there is no object '" + name + "'");
}

static std::any Argument(PlayWords& words) {
    if (words.IsEmpty()) return {};
    const std::string word = words.Word("an argument");
    if (!word.starts_with('@')) return word;
    return FindObject(word.substr(1));
}

// Messages reach only active objects, so this calls the handler directly.
static std::string CallHandler(App&, PlayWords& words) {
    const Ref<Object> object = FindObject(words.Word("an object"));
    const std::string message = words.Word("a message");
    const std::any argument = Argument(words);
    bool isKnown = false;
    for (auto& script : object->GetAll<Script>())
        if (auto* call = script->Handlers().Find(message)) {
            (*call)(*script, argument);
            isKnown = true;
        }
    if (!isKnown) throw PlayError("'" + object->name + "' has no handler '" + message + "'");
    return "";
}

static const PlaySteps steps{
    {"tell",
     "OBJECT MESSAGE [ARGUMENT] - calls a handler by name, even on a hidden object; @NAME is an object",
     &CallHandler},
};
