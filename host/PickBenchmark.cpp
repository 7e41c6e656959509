/*
 * Times how long picks take in generated box scenes of three sizes and prints a line for each.
 * MeasurePicking builds a scene, puts a View on it and has MicrosecondsFor repeat its picks.
 * PickAt and PickLeftHalf each describe a volume in the shared m_pick and leave the collecting to
 * Run, which returns how many selections remain.
 */
#include "PickBenchmark.h"

#include "BoxScene.h"
#include "KU/SelectionFilter.h"
#include "VO/ScenePick.h"
#include "VOData/FilterItem.h"
#include "tqu/Database.h"

#include <chrono>
#include <iomanip>

namespace {

constexpr int kPixels = 800; // of the view that shows the whole scene
constexpr double kTolerance = 2;

// The scene as it is seen in a view of its own, from obliquely above.
class View
{
public:
    explicit View(VOxGroupNode& scene)
        : m_scene(scene), m_center(scene.BoundingBox(nullptr).Center()), m_size(scene.BoundingBox(nullptr).Diagonal())
    {
        m_filter.Add(MakeCounted<VOxTypeFilterItem>(typeid(BoxFaceSelection), 0u, true));
        // The pick keeps the address of this object's own filter, so a View must not be copied or
        // moved.
        m_pick.filter = &m_filter;
        m_pick.volume.pixel = VOxPixelLength(m_size / kPixels);
    }

    size_t PickAt(int x, int y)
    {
        const PkGePoint3d point = PointAt(x, y);
        // The volume is shared with PickLeftHalf, whose planes would otherwise still be there.
        m_pick.volume.frustum = {};
        // The point lies in the plane through the centre of the scene. One whole diagonal to each
        // side of it reaches past the nearest and farthest corner.
        m_pick.volume.line =
            VOxPickLine(point - m_forward * m_size, point + m_forward * m_size, m_pick.volume.pixel, kTolerance);
        return Run();
    }

    size_t PickLeftHalf()
    {
        // A plane is its inward direction and the distance along it, so a point is inside when its
        // own distance is at least as large.
        const auto plane = [](const PkGeVector3d& inside, const PkGePoint3d& point) {
            return VOxFrustumContext::Plane{inside, inside.dotProduct(point.asVector())};
        };
        // Columns 0 to 400 and rows 0 to 800. There is no near or far plane, so depth doesn't
        // limit the pick.
        m_pick.volume.frustum =
            VOxFrustumContext({plane(m_right, PointAt(0, 0)), plane(-m_right, PointAt(kPixels / 2, 0)),
                               plane(m_up, PointAt(0, 0)), plane(-m_up, PointAt(0, kPixels))});
        return Run();
    }

private:
    // Pixel (400, 400) is the centre and y grows upwards. With a diagonal of 80 a pixel is 0.1
    // wide, and (600, 400) lies 20 to the right of the centre.
    PkGePoint3d PointAt(int x, int y) const
    {
        const double pixel = m_size / kPixels;
        return m_center + m_right * ((x - kPixels / 2) * pixel) + m_up * ((y - kPixels / 2) * pixel);
    }

    size_t Run()
    {
        // A fresh set for each pick, so that the count doesn't include earlier hits.
        const auto candidates = MakeCounted<ZOxSelectionSet>();
        m_pick.Collect(m_scene, candidates);
        m_pick.Finish(candidates);
        return candidates->GetCount();
    }

    VOxGroupNode& m_scene;
    PkGePoint3d m_center;
    double m_size;
    // Members are initialized in the order of their declaration, and each of these directions is
    // made from the ones before it.
    PkGeVector3d m_forward = PkGeVector3d{1, 1.3, -0.7}.normal();
    PkGeVector3d m_right = m_forward.crossProduct(PkGeVector3d::kZAxis).normal();
    PkGeVector3d m_up = m_right.crossProduct(m_forward);
    ZOxSelectionFilter m_filter;
    VOxScenePick m_pick;
};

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
        // Declared before the view, so it outlives the reference that the view keeps to the scene.
        TQuDatabase database;
        View view(*MakeBoxGrid(database.TransientSegment(), faceCount));
        view.PickAt(0, 0); // what only the first one has to do

        size_t hits = 0, inside = 0;
        const int picks = 20000;
        const double pixel = MicrosecondsFor(picks, [&](int i) {
            // Spreads the picks over the middle of the view, 200 to 599 in both directions. Pick
            // 11 goes to (207, 401), as 407 % 400 is 7 and 1001 % 400 is 201. The places repeat
            // after 400 picks.
            hits += view.PickAt(kPixels / 4 + i * 37 % (kPixels / 2), kPixels / 4 + i * 91 % (kPixels / 2));
        });
        const double rectangle = MicrosecondsFor(10, [&](int) { inside = view.PickLeftHalf(); });
        output << std::fixed << std::setprecision(1) << "pick among " << faceCount << " faces: " << pixel
               << " us at a pixel (" << double(hits) / picks << " hits), " << std::setprecision(2) << rectangle / 1000
               << " ms for a rectangle over " << inside << "\n";
    }
}
