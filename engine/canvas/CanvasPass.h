// CanvasPass: updates sizes and positions on canvases, but only where something has changed. Used by the
// other classes in engine/canvas.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/draw/Digest.h"

#include <map>

// A component that a layout depends on, such as a text or a group. Its digest is checked every frame, so
// changes don't need to be reported.
class CanvasPart {
protected:
    virtual ~CanvasPart() = default;
    virtual void Describe(Digest& digest) const = 0; // what affects layout
    virtual void LaidOut() {}                        // called after a change
    void Register();                                 // call this in Enabled
    void Unregister();                               // and this in Disabled

private:
    friend class CanvasPass;
    uint64_t lastDigest = 0; // 0 if the part is new and hasn't been checked yet
    static inline std::vector<CanvasPart*> active;
};

class CanvasPass {
public:
    // Called every frame before drawing, and by code that needs the new positions sooner.
    static void Run();
    static int64_t LayoutCount() { return layoutCount; } // calls of LayOut so far, for tests

    static const CanvasSizeHint& SizeHintOf(CanvasRect& rect, bool vertical);
    // For CanvasRect, which isn't a CanvasPart and reports its own changes. SizeHintChanged queues a
    // rectangle that may request a new size, and the groups around it. ArrangeLater queues only the rectangle
    // itself, if just what's in it has to be arranged again.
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
