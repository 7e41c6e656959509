/*
 * Repeats objects of a sketch at equal steps and ties the copies to their originals. For each step
 * Create makes one Copier, which draws the copies and keeps a map from original to copy; each pair
 * in that map then gets a KYxPatternDim2 that holds the offset. AddTo turns that offset into
 * equations for the solver. FindElement works out the step from an object's place in the list, so
 * the order of that list must be kept.
 */
#include "ky/Sketch/SketchPattern.h"

#include "WyKernel/Fragment.h"
#include "ky/Sketch/SketchCopyBase.h"
#include "ky/Sketch/SketchOccGeom.h"
#include "ky/Sketch/SketchSystem.h"
#include "ky/Text/Picture.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYx2dSketchPattern, KYxNode)
TQU_META_IMPL(KYxPatternDim2, KYxConstraint2)

KYx2dSketchPattern::KYx2dSketchPattern() = default;
KYxPatternDim2::KYxPatternDim2() = default;

namespace {
// Draws what a pattern repeats once more, at some distance.
class Copier
{
public:
    Copier(KYxPlanarSketch& sketch, const PkGeVector2d& way) : m_copies{&sketch, way} {}

    const auto& GetCopies() const { return m_copies.copies; }

    TQuRef<KYxNode> Copy(const TQuRef<KYxNode>& object) // empty when it is of a kind that can't be repeated
    {
        if (const auto picture = TQuRefCast<KYxPicture>(object)) {
            const TQuRef<KYxPicture> copy =
                KYxPicture::Create(*m_copies.target, picture->GetItemNumber(), picture->GetPosition() + m_copies.way,
                                   picture->GetWidth(), picture->GetHeight());
            // The frames' geometries are paired by their order, so the copied frame gets step
            // constraints as well.
            const auto &from = picture->GetFrame()->GetGeometries(), &to = copy->GetFrame()->GetGeometries();
            for (size_t i = 0; i < from.size(); ++i)
                m_copies.copies[from[i]] = to[i];
            return copy;
        }
        const auto geometry = TQuRefCast<KYxGeometry2>(object);
        if (!geometry || geometry->GetPlanarSketch().get() != m_copies.target ||
            TQuRefCast<KYxSketchInstance2>(geometry))
            return {};
        // Curves that share a point get one copy of it, so the copies are joined as the originals
        // are.
        if (const TQuRef<KYxGeometry2> copy = m_copies.Of(geometry))
            return copy;
        const TQuRef<KYxGeometry2> copy = Draw(geometry);
        if (copy)
            kyx::CopyLook(*geometry, *copy, nullptr);
        return m_copies.copies[geometry] = copy;
    }

private:
    TQuRef<KYxGeometry2> Draw(const TQuRef<KYxGeometry2>& geometry)
    {
        if (const auto point = TQuRefCast<KYxPoint2>(geometry)) // also where a block has one
            return m_copies.target->NewPoint(point->GetPosition() + m_copies.way);
        // What the curve depends on is copied first, since DrawCopy is handed the map of copies.
        Copy(geometry->GetOwner());
        for (const TQuRef<KYxNode>& drawnThrough : geometry->GetDependencies())
            Copy(drawnThrough);
        return geometry->DrawCopy(m_copies);
    }

    KYxGeometry2::Copies m_copies;
};
} // namespace

TQuRef<KYx2dSketchPattern> KYx2dSketchPattern::Create(KYxPlanarSketch& sketch,
                                                      const std::vector<TQuRef<KYxNode>>& objects,
                                                      const PkGeVector2d& step, uint32_t count)
{
    const auto pattern = sketch.GetFragment()->New<KYx2dSketchPattern>();
    pattern->SetName(sketch.NewName(L"Pattern"));
    pattern->m_count = count;
    pattern->m_objects = objects;
    for (uint32_t i = 1; i < count; ++i) {
        const PkGeVector2d way = step * i;
        Copier copier(sketch, way);
        // An object that can't be repeated still takes an empty place, so each step fills as many
        // places as there are objects.
        for (const TQuRef<KYxNode>& object : objects)
            pattern->m_objects.push_back(copier.Copy(object));
        for (const auto& [original, copy] : copier.GetCopies()) {
            // Each copy is measured from the original, not from the copy before: with a step of
            // (10, 0) the third copy gets (30, 0).
            const auto dimension =
                sketch.NewConstraintOf<KYxPatternDim2>(KYxConstraint2Type::PatternStep, {original, copy});
            dimension->m_pattern = pattern;
            dimension->m_way = PkGePoint2d{way.x, way.y};
        }
    }
    return pattern;
}

std::optional<uint32_t> KYx2dSketchPattern::FindElement(const KYxNode& object) const
{
    const size_t place = m_objects.Find(TQuRef<KYxNode>(const_cast<KYxNode*>(&object)));
    if (place == m_objects.npos)
        return {};
    // With 3 objects and a count of 4 the list has 12 places; the object at place 7 stands at step
    // 7 / 3 = 2.
    return static_cast<uint32_t>(place / (m_objects.size() / m_count));
}

std::wstring KYxPatternDim2::Describe() const
{
    const auto nameOf = [](const TQuRef<KYxGeometry2>& each) { return each ? each->GetName() : std::wstring(); };
    return L"repeated \"" + nameOf(GetGeometries()[0]) + L"\" \"" + nameOf(GetGeometries()[1]) + L"\"";
}

void KYxPatternDim2::AddTo(kyx::SketchSystem& system) const
{
    const auto point = TQuRefCast<KYxPoint2>(GetGeometries()[0]), copy = TQuRefCast<KYxPoint2>(GetGeometries()[1]);
    if (point && copy) {
        const auto from = system.Of(*point), to = system.Of(*copy);
        // Zero when the copy lies the offset away, as from 2 by 30 to 32.
        system.AddEquation({from[0], to[0]}, [way = m_way->x](const double* v) { return v[1] - v[0] - way; });
        system.AddEquation({from[1], to[1]}, [way = m_way->y](const double* v) { return v[1] - v[0] - way; });
    }
    // Arcs only have to agree in radius here; what they are drawn through has pairs of its own.
    // Other curves add no equation.
    const auto arc = TQuRefCast<KYxArc2>(GetGeometries()[0]), other = TQuRefCast<KYxArc2>(GetGeometries()[1]);
    if (arc && other)
        system.AddEquation({system.RadiusOf(*arc), system.RadiusOf(*other)},
                           [](const double* v) { return v[1] - v[0]; });
}
