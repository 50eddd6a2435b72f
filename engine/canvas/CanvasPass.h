// CanvasPass: updates sizes and positions on canvases, but only where something has changed. Used by the
// other classes in this room.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/draw/Digest.h"

#include <map>

// Something a layout depends on: text, a group or a requested size. Its digest is checked every frame, so
// changes don't need to be reported.
class CanvasPart {
protected:
    virtual ~CanvasPart() = default;
    virtual void Describe(Digest& digest) const = 0; // what affects layout
    virtual void Noticed() {}                        // called after a change, once it's laid out
    void Join();
    void Leave();

private:
    friend class CanvasPass;
    uint64_t described = 0;
    static inline std::vector<CanvasPart*> active;
};

class CanvasPass {
public:
    static void Run();
    static int64_t Count() { return count; } // rectangles examined since the app started

    static const CanvasSizeHint& SizeHintOf(CanvasRect& rect, bool vertical);
    // For a rectangle that requests a new size or needs its items rearranged.
    static void SizeHintChanged(CanvasRect& rect, bool vertical);
    static void Arrange(CanvasRect& rect, bool vertical);

private:
    static void Settle(CanvasRect& rect, bool vertical);

    static inline int64_t count = 0;
    using Place = std::pair<int, uint64_t>;                    // depth in the tree and serial number
    static inline std::map<Place, Ref<CanvasRect>> waiting[2]; // horizontal and vertical, outermost first
};
