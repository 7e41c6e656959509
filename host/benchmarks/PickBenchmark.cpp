/*
 * Times picks and pictures in scenes of 1000, 10,000 and 100,000 faces. View holds the camera, the
 * filter, the pick and the picture, and MeasurePicking drives it: picks first, then pictures with
 * a highlight, then turns of the camera. The drawn scene is kept between calls of Draw until a
 * turn discards it, so the order of calls decides what a Draw costs.
 */
#include "benchmarks/PickBenchmark.h"

#include "BoxScene.h"
#include "Jo/ImageDrawTarget.h"
#include "KU/SelectionFilter.h"
#include "VO/ScenePainter.h"
#include "VO/ScenePick.h"
#include "VOData/FilterItem.h"
#include "VOData/GraphicsContext.h"
#include "tqu/Database.h"

#include <chrono>
#include <iomanip>

#include <malloc.h>

namespace {

constexpr int kPixels = 800; // of the view that shows the whole scene
constexpr double kTolerance = 2;

// The scene as a view shows it, from obliquely above.
class View
{
public:
    // The view keeps a reference to the scene, and m_pick points to m_filter, so the scene must
    // outlive the view and the view mustn't be copied or moved.
    explicit View(VOxGroupNode& scene) : m_scene(scene)
    {
        m_context.SetSize(kPixels, kPixels);
        m_context.GetCamera()->LookAlong({1, 1.3, -0.7}, PkGeVector3d::kZAxis);
        m_context.GetCamera()->FrameExtent(scene.BoundingBox(nullptr));
        m_filter.Add(MakeCounted<VOxTypeFilterItem>(typeid(BoxFaceSelection), 0u, true));
        m_pick.filter = &m_filter;
        m_pick.volume.pixel = m_context.GetPixelLength();
    }

    SmartPtr<ZOxSelectionSet> PickAt(int x, int y)
    {
        const JOxDrawTarget& target = *m_context.GetDrawTarget();
        const double end = 2 * m_context.GetCamera()->GetDistance();
        // The same m_pick serves each pick, so a frustum that PickIn left must go before a line is
        // set.
        m_pick.volume.frustum = {};
        m_pick.volume.line =
            VOxPickLine(target.DeviceToWorld({double(x), double(y), 0}),
                        target.DeviceToWorld({double(x), double(y), end}), m_pick.volume.pixel, kTolerance);
        return Run();
    }

    SmartPtr<ZOxSelectionSet> PickIn(const RECT& rectangle)
    {
        m_pick.volume.frustum = VOxFrustumContext(rectangle, *m_context.GetDrawTarget());
        return Run();
    }

    // Shows the scene, with what is under the cursor.
    void Draw(const SmartPtr<ZOxSelection>& underCursor)
    {
        const auto highlighted = MakeCounted<ZOxSelectionSet>();
        highlighted->Add(underCursor);
        // The first call, and the first after a Turn, draws the whole scene and keeps it. Later
        // calls paint just the highlight over what was kept.
        const bool isSceneDrawn = std::exchange(m_isSceneDrawn, true);
        if (!isSceneDrawn)
            m_picture.StartAgain(*m_context.GetCamera());
        m_context.PaintOn(&m_picture);
        VOxScenePainter painter(m_context);
        if (!isSceneDrawn) {
            painter.DrawScene(m_scene);
            m_picture.Keep();
        }
        painter.DrawSelections(highlighted, true);
        m_context.PaintOn(nullptr);
        m_picture.Finish();
        m_context.GetDetail().OnPictureDone();
    }

    void Turn(double angle)
    {
        m_context.GetCamera()->LookAlong({std::cos(angle), std::sin(angle), -0.4}, PkGeVector3d::kZAxis);
        m_isSceneDrawn = false;
    }

    void SetInteractive(bool on) { m_context.SetFlag(VOxGraphicsContext::Interactive, on); }

private:
    SmartPtr<ZOxSelectionSet> Run()
    {
        const auto candidates = MakeCounted<ZOxSelectionSet>();
        m_pick.Collect(m_scene, candidates);
        m_pick.Finish(candidates);
        return candidates;
    }

    VOxGroupNode& m_scene;
    VOxGraphicsContext m_context;
    ZOxSelectionFilter m_filter;
    VOxScenePick m_pick;
    // Has to stand below m_context, whose camera it takes: members are initialised in this order.
    // The constructor aims that camera only afterwards, and the first Draw hands it over again
    // through StartAgain.
    JOxImageDrawTarget m_picture{kPixels, kPixels, *m_context.GetCamera()};
    bool m_isSceneDrawn = false;
};

size_t GetUsedMemory()
{
    // glibc counts large blocks that it maps on their own in hblkhd, not in uordblks, so the sum
    // is needed.
    const auto memory = mallinfo2();
    return memory.uordblks + memory.hblkhd;
}

template <class Work> double MicrosecondsFor(int times, Work work)
{
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < times; ++i)
        work(i);
    return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count() / times;
}

} // namespace

void MeasurePicking(std::ostream& output)
{
    for (const int faceCount : {1000, 10000, 100000}) {
        size_t memory = GetUsedMemory();
        TQuDatabase database;
        const TQuRef<VOxGroupNode> scene = MakeBoxGrid(database.TransientSegment(), faceCount);
        memory = GetUsedMemory() - memory;
        // What the view itself allocates here falls between the two measurements of memory and
        // isn't counted.
        View view(*scene);
        const size_t memoryBeforePick = GetUsedMemory();
        view.PickIn({0, 0, kPixels, kPixels});
        memory += GetUsedMemory() - memoryBeforePick; // the order in which picks find things
        view.Draw(nullptr);                           // what only the first one has to do

        size_t hits = 0, inside = 0;
        const auto pickNext = [&](int i) {
            // Stays in the middle half of the picture, from pixel 200 to 599: pick 11 goes to x =
            // 200 + 407 % 400 = 207 and y = 200 + 1001 % 400 = 401.
            return view.PickAt(kPixels / 4 + i * 37 % (kPixels / 2), kPixels / 4 + i * 91 % (kPixels / 2));
        };
        const int picks = 20000;
        const double pixel = MicrosecondsFor(picks, [&](int i) { hits += pickNext(i)->GetCount(); });
        const double rectangle =
            MicrosecondsFor(10, [&](int) { inside = view.PickIn({0, 0, kPixels / 2, kPixels})->GetCount(); });
        // The scene is already kept, so this is the time of one pick and one highlight.
        const double hover = MicrosecondsFor(50, [&](int i) { view.Draw(pickNext(i)->GetFirst()); });
        const double turn = MicrosecondsFor(20, [&](int i) {
            view.Turn(0.6 + 0.05 * i);
            view.Draw(nullptr);
        });
        // Stays on until this view is gone, so the turns above must be measured before it.
        view.SetInteractive(true);
        double longest = 0; // of the pictures while the user turns the camera
        // Each picture is timed alone, from angle 0.6 to 2.55, because a mean would hide a single
        // slow one.
        for (int i = 0; i < 40; ++i)
            longest = std::max(longest, MicrosecondsFor(1, [&](int) {
                                   view.Turn(0.6 + 0.05 * i);
                                   view.Draw(nullptr);
                               }));
        output << std::fixed << std::setprecision(1) << "pick among " << faceCount << " faces: " << pixel
               << " us at a pixel (" << double(hits) / picks << " hits), " << std::setprecision(2) << rectangle / 1000
               << " ms for a rectangle over " << inside << ", " << hover / 1000
               << " ms to show what is under the cursor; " << turn / 1000 << " ms to turn the camera, "
               << longest / 1000 << " ms at most in a drag; " << memory / faceCount << " bytes for each face\n";
    }
}
