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
    virtual void LaidOut() {}                        // called after a change
    void Register();
    void Unregister();

private:
    friend class CanvasPass;
    uint64_t lastDigest = 0; // 0: not checked yet
    static inline std::vector<CanvasPart*> active;
};

class CanvasPass {
public:
    static void Run();
    static int64_t LayoutCount() { return layoutCount; } // rectangles examined since the app started

    static const CanvasSizeHint& SizeHintOf(CanvasRect& rect, bool vertical);
    // For a rectangle that requests a new size or needs its items rearranged.
    static void SizeHintChanged(CanvasRect& rect, bool vertical);
    static void ArrangeLater(CanvasRect& rect, bool vertical);

private:
    using Parts = std::vector<Ref<Component>>;
    static Parts TakeChangedParts(); // since the last call
    static void QueueLayoutFor(const Component& changedPart);
    static void LayOutPending();
    static void LayOut(CanvasRect& rect, bool vertical);
    static CanvasSizeHint ContentSizeHint(CanvasRect& rect, bool vertical);

    static inline int64_t layoutCount = 0;
    using TreeOrder = std::pair<int, uint64_t>; // depth in the tree and serial number
    using Queue = std::map<TreeOrder, Ref<CanvasRect>>;
    static inline PerAxis<Queue> pending; // outermost first
};
