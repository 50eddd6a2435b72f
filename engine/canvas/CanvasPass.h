// CanvasPass: brings sizes and places on canvases up to date, of those rectangles alone about which something
// has changed. It serves the other classes of this room.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/draw/Digest.h"

#include <map>

// Digest of all that a layout depends on: texts, groups, sizes that are asked for. In each frame it is
// compared with what it was, so that whoever changes it need tell nobody.
class CanvasPart {
protected:
    virtual ~CanvasPart() = default;
    virtual void Describe(Digest& digest) const = 0; // all that counts
    virtual void Noticed() {}                        // that it is different; the layout is done by then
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
    static int64_t Count() { return count; } // of rectangles that were looked into, since the app began

    static const CanvasWish& WishOf(CanvasRect& rect, bool vertical);
    // The rectangle asks for another size now, or its items have to be arranged anew.
    static void WishChanged(CanvasRect& rect, bool vertical);
    static void Arrange(CanvasRect& rect, bool vertical);

private:
    static void Settle(CanvasRect& rect, bool vertical);

    static inline int64_t count = 0;
    using Place = std::pair<int, uint64_t>; // how deep it lies, and a number of its own
    static inline std::map<Place, Ref<CanvasRect>> waiting[2]; // horizontal and vertical, the outermost first
};
