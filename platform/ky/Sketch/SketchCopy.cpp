#include "ky/Sketch/SketchCopy.h"

#include "ky/Part/Part.h"
#include "ky/Resources.h"
#include "ky/Sketch/ConstraintCopy.h"
#include "ky/Sketch/DerivedCurves2.h"
#include "ky/Sketch/EllipticArc2.h"
#include "ky/Sketch/LineProperties.h"
#include "ky/Sketch/Spline2.h"

#include <algorithm>
#include <limits>
#include <numbers>

namespace kyx {

SketchCopy::SketchCopy(const TQuRef<KYxPlanarSketch>& source, const std::vector<TQuRef<KYxNode>>& objects)
    : m_source(source), m_constraints(source->GetConstraints())
{
    for (const TQuRef<KYxNode>& object : objects)
        Visit(object);
}

SketchCopy::SketchCopy(const TQuRef<KYxPlanarSketch>& source) : SketchCopy(source, {})
{
    for (const TQuRef<KYxString>& text : KYxSketchUtil::GetText(*source))
        Visit(text);
    for (const TQuRef<KYxPicture>& picture : KYxSketchUtil::GetPictures(*source))
        Visit(picture);
    for (const TQuRef<KYxGeometry2>& geometry : source->GetGeometries())
        Visit(geometry);
}

// --- What is copied --------------------------------------------------------------------------------------------------

void SketchCopy::Visit(const TQuRef<KYxNode>& object)
{
    if (!object || !m_known.insert(object).second)
        return;
    if (const auto text = TQuRefCast<KYxString>(object)) {
        if (!text->GetConstraint())
            return;
        Visit(text->GetLine());
        m_texts.push_back(text);
        return;
    }
    if (const auto picture = TQuRefCast<KYxPicture>(object)) {
        if (picture->GetFrame())
            m_pictures.push_back(picture);
        return;
    }
    if (const auto instance = TQuRefCast<KYxRigidSetInstance2>(object)) {
        if (instance->GetBlock())
            m_instances.push_back(instance);
        return;
    }
    const auto geometry = TQuRefCast<KYxGeometry2>(object);
    if (!geometry || geometry->GetPlanarSketch() != m_source)
        return;
    // Handles are nothing without their spline, which isn't drawn through them.
    if (const auto handle = TQuRefCast<KYxHandle2>(geometry))
        Visit(handle->GetOwnerSpline());
    if (const auto handle = TQuRefCast<KYxArcHandle2>(geometry))
        Visit(handle->GetOwnerSpline());
    for (const TQuRef<KYxNode>& drawnThrough : std::vector(geometry->GetDependencies()))
        if (const auto other = TQuRefCast<KYxGeometry2>(drawnThrough); other && other->GetPlanarSketch() == m_source)
            Visit(other);
    m_geometries.push_back(geometry);
    for (const TQuRef<KYxGeometry2>& owned : geometry->GetOwned())
        Visit(owned);
}

namespace {
class Box
{
public:
    void Add(const PkGePoint2d& point)
    {
        m_low = {std::min(m_low.x, point.x), std::min(m_low.y, point.y)};
        m_high = {std::max(m_high.x, point.x), std::max(m_high.y, point.y)};
    }
    // The quarters of an arc reach farther than its ends.
    void Add(const KYxCurve2& curve, const std::function<PkGePoint2d(const PkGePoint3d&)>& toSketch)
    {
        const std::unique_ptr<PkGeEntity3d> entity = curve.GetGeometry();
        const auto* course = dynamic_cast<const PkGeCurve3d*>(entity.get());
        if (!course)
            return;
        constexpr double kDeviation = 1e-4;
        for (const PkGePoint3d& point : course->getSamplePoints(kDeviation))
            Add(toSketch(point));
        if (!entity->isKindOf(PkGeEntity3d::kCircArc))
            return;
        double start = 0, end = 0;
        course->getInterval(start, end);
        constexpr double kQuarter = std::numbers::pi / 2;
        for (double angle = std::ceil(start / kQuarter) * kQuarter; angle <= end; angle += kQuarter)
            Add(toSketch(course->evalPoint(angle)));
    }
    PkGePoint2d GetMiddle() const { return m_low.x > m_high.x ? PkGePoint2d() : m_low + (m_high - m_low) * 0.5; }

private:
    static constexpr double kFar = std::numeric_limits<double>::infinity();

    PkGePoint2d m_low{kFar, kFar}, m_high{-kFar, -kFar};
};

void AddBlock(Box& box, const KYxRigidSetInstance2& instance, const PkGeMatrix3d& toSketch)
{
    const PkGeMatrix3d toOuter = toSketch * instance.GetTransform();
    const KYxSketchRigidSetDef& block = *instance.GetBlock();
    const auto place = [&](const PkGePoint2d& inBlock) {
        const PkGePoint3d point = toOuter * PkGePoint3d{inBlock.x, inBlock.y, 0};
        return PkGePoint2d{point.x, point.y};
    };
    box.Add(place(block.GetInsertPoint()->GetPosition()));
    for (const TQuRef<KYxGeometry2>& geometry : block.GetGeometries()) {
        if (const auto curve = TQuRefCast<KYxCurve2>(geometry))
            box.Add(*curve, [&](const PkGePoint3d& point) { return place(block.ToSketch(point)); });
        else if (const auto inner = TQuRefCast<KYxRigidSetInstance2>(geometry); inner && inner->GetBlock())
            AddBlock(box, *inner, toOuter);
    }
}
} // namespace

PkGePoint2d SketchCopy::GetMiddle() const
{
    Box box;
    std::set<TQuRef<KYxPoint2>> ofCurves; // the centre of an arc lies outside of it
    for (const TQuRef<KYxGeometry2>& geometry : m_geometries)
        if (const auto curve = TQuRefCast<KYxCurve2>(geometry)) {
            ofCurves.insert(curve->GetPoints().begin(), curve->GetPoints().end());
            if (!TQuRefCast<KYxHandle2>(geometry) && !TQuRefCast<KYxArcHandle2>(geometry))
                box.Add(*curve, [&](const PkGePoint3d& point) { return m_source->ToSketch(point); });
        }
    for (const TQuRef<KYxGeometry2>& geometry : m_geometries)
        if (const auto point = TQuRefCast<KYxPoint2>(geometry);
            point && !ofCurves.contains(point) && !point->IsGeomFlagOn(KYxGeometry2::NeverPicked))
            box.Add(point->GetPosition());
    for (const TQuRef<KYxString>& text : m_texts) {
        box.Add(text->GetLowerLeft());
        box.Add(text->GetUpperRight());
    }
    for (const TQuRef<KYxPicture>& picture : m_pictures)
        for (const TQuRef<KYxPoint2>& corner : picture->GetFrame()->GetCorners())
            box.Add(corner->GetPosition());
    for (const TQuRef<KYxRigidSetInstance2>& instance : m_instances)
        AddBlock(box, *instance, PkGeMatrix3d());
    return box.GetMiddle();
}

// --- Drawing it again ------------------------------------------------------------------------------------------------

void SketchCopy::Take(const TQuRef<KYxGeometry2>& original, const TQuRef<KYxGeometry2>& copy)
{
    if (!original || !copy)
        return;
    for (const uint32_t flag : {KYxGeometry2::Construction, KYxGeometry2::NeverPicked, KYxGeometry2::NoMidpoint})
        if (original->IsGeomFlagOn(flag) != copy->IsGeomFlagOn(flag))
            copy->SetGeomFlag(flag, original->IsGeomFlagOn(flag));
    KYxLineProperties::Copy(*original, *copy, m_translator);
    m_copies[original] = copy;
}

std::vector<TQuRef<KYxPoint2>> SketchCopy::CopiesOf(const std::vector<TQuRef<KYxPoint2>>& points) const
{
    std::vector<TQuRef<KYxPoint2>> copies;
    for (const TQuRef<KYxPoint2>& point : points)
        copies.push_back(CopyOf(point));
    return copies;
}

JAxResult SketchCopy::Draw(KYxPlanarSketch& target, const PkGeVector2d& way)
{
    for (const TQuRef<KYxString>& text : m_texts)
        if (!text->GetLine())
            DrawText(target, *text, way);
    for (const TQuRef<KYxPicture>& picture : m_pictures)
        DrawPicture(target, *picture, way);
    for (const TQuRef<KYxRigidSetInstance2>& instance : m_instances)
        if (JAxResult error = DrawInstance(target, instance, way); error.IsError())
            return error;
    for (const TQuRef<KYxGeometry2>& geometry : m_geometries)
        if (!m_copies.contains(geometry))
            Take(geometry, DrawGeometry(target, geometry, way));
    for (const TQuRef<KYxString>& text : m_texts)
        if (const TQuRef<KYxLine2> line = text->GetLine())
            DrawTextAlong(*text, CopyOf(line));
    for (const TQuRef<KYxConstraint2>& constraint : m_constraints)
        if (JAxResult error = Bind(target, *constraint, way); error.IsError())
            return error;
    return {};
}

void SketchCopy::DrawText(KYxPlanarSketch& target, const KYxString& text, const PkGeVector2d& way)
{
    const TQuRef<KYxPoint2> point = text.GetConstraint()->GetPoint();
    const auto copy = KYxString::Create(target, text.GetTextType(), {}, point->GetPosition() + way, text.GetHeight());
    copy->SetRotationAngle(text.GetRotationAngle());
    copy->SetSize(text.GetUpperRight() - text.GetLowerLeft());
    TakeText(text, *copy);
    Take(point, copy->GetConstraint()->GetPoint());
}

void SketchCopy::DrawTextAlong(const KYxString& text, const TQuRef<KYxLine2>& line)
{
    if (!line)
        return;
    const auto copy = KYxString::CreateAlong(line, text.GetHeight());
    copy->SetPath(text.GetPath());
    TakeText(text, *copy);
}

void SketchCopy::TakeText(const KYxString& text, KYxString& copy) const
{
    const KYxFormattedText formatted = text.GetFormattedText();
    copy.SetFormattedText(m_translator ? m_translator->GetText(formatted) : formatted);
    copy.SetLook(text.GetLook());
}

void SketchCopy::DrawPicture(KYxPlanarSketch& target, const KYxPicture& picture, const PkGeVector2d& way)
{
    const uint32_t number = picture.GetItemNumber();
    const auto copy = KYxPicture::Create(target, m_translator ? m_translator->GetPicture(number) : number,
                                         picture.GetPosition() + way, picture.GetWidth(), picture.GetHeight());
    const auto& frame = picture.GetFrame()->GetGeometries();
    const auto& newFrame = copy->GetFrame()->GetGeometries();
    for (size_t i = 0; i < frame.size(); ++i) {
        if (const auto corner = TQuRefCast<KYxPoint2>(frame[i])) // it may have been turned
            TQuRefCast<KYxPoint2>(newFrame[i])->SetPosition(corner->GetPosition() + way);
        Take(frame[i], newFrame[i]);
    }
}

JAxResult SketchCopy::DrawInstance(KYxPlanarSketch& target, const TQuRef<KYxRigidSetInstance2>& instance,
                                   const PkGeVector2d& way)
{
    TQuRef<KYxSketchRigidSetDef> block = instance->GetBlock();
    if (block->GetFragment() != target.GetFragment()) {
        const auto* around = dynamic_cast<const KYxSketchRigidSetDef*>(&target);
        const TQuRef<KYxPlanarSketch> owner =
            around && around->GetFolder() ? around->GetFolder()->GetPlanarSketch() : TQuRef(&target);
        if (JAxResult error = CopyBlock(*instance->GetBlock(), owner, m_translator, block); error.IsError())
            return error;
    }
    const TQuRef<KYxPoint2> place = instance->GetInsertPoint();
    const auto copy = KYxRigidSetInstance2::Create(target, block, place->GetPosition() + way, instance->GetAngle());
    if (!copy)
        return JAxResult(MSG_KY_BLOCK_IN_ITSELF, {block->GetName()});
    Take(instance, copy);
    Take(place, copy->GetInsertPoint());
    return {};
}

JAxResult SketchCopy::CopyBlock(const KYxSketchRigidSetDef& block, const TQuRef<KYxPlanarSketch>& owner,
                                CopyTranslator* translator, TQuRef<KYxSketchRigidSetDef>& copy)
{
    const auto there = KYxSketchUtil::GetAllSketchRigidSetDefs(*owner->GetFragment());
    const bool isSameModel = block.GetFragment() == owner->GetFragment();
    if (!isSameModel)
        for (const TQuRef<KYxSketchRigidSetDef>& each : there)
            if (each->GetGuid() == block.GetGuid() && block.GetGuid() != JAxGUID()) {
                copy = each;
                return {};
            }
    const bool isNameTaken = std::ranges::any_of(
        there, [&](const TQuRef<KYxSketchRigidSetDef>& each) { return each->GetName() == block.GetName(); });
    copy = KYxSketchRigidSetDef::Create(owner, isNameTaken ? std::wstring() : block.GetName());
    if (!isSameModel)
        copy->SetGuid(block.GetGuid());
    SketchCopy content{TQuRef<KYxPlanarSketch>(const_cast<KYxSketchRigidSetDef*>(&block))};
    content.SetTranslator(translator);
    content.Take(block.GetInsertPoint(), copy->GetInsertPoint());
    return content.Draw(*copy, {});
}

TQuRef<KYxGeometry2> SketchCopy::DrawGeometry(KYxPlanarSketch& target, const TQuRef<KYxGeometry2>& geometry,
                                              const PkGeVector2d& way)
{
    if (const auto ofBlock = TQuRefCast<KYxRigidSetInstanceGeom2>(geometry)) {
        const TQuRef<KYxRigidSetInstance2> instance = CopyOf(ofBlock->GetInstance());
        // Another model has a block of its own, with other points.
        const bool isSameBlock = instance && instance->GetBlock() == ofBlock->GetInstance()->GetBlock();
        return isSameBlock ? KYxRigidSetInstanceGeom2::Get(instance, ofBlock->GetInstancedGeometry()) : nullptr;
    }
    if (const auto point = TQuRefCast<KYxPoint2>(geometry))
        return target.NewPoint(point->GetPosition() + way);
    if (const auto offset = TQuRefCast<KYxOffsetCurve2>(geometry)) {
        const TQuRef<KYxCurve2> beside = CopyOf(offset->GetCurve());
        if (!beside)
            return {};
        const auto copy = target.NewGeometry<KYxOffsetCurve2>(L"Offset");
        copy->Define(beside, offset->GetDistance());
        return copy;
    }
    const auto curve = TQuRefCast<KYxCurve2>(geometry);
    const std::vector<TQuRef<KYxPoint2>> points = curve ? CopiesOf(curve->GetPoints()) : CopiesOf({});
    if (!curve || std::ranges::count(points, nullptr))
        return {};
    if (TQuRefCast<KYxLine2>(curve))
        return target.NewLine(points[0], points[1]);
    if (const auto handle = TQuRefCast<KYxArcHandle2>(curve)) {
        const auto copy = target.NewGeometry<KYxArcHandle2>(L"Handle");
        copy->Define(CopyOf(handle->GetOwnerSpline()), points[0], points[1], points[2]);
        return copy;
    }
    if (const auto arc = TQuRefCast<KYxArc2>(curve))
        return arc->IsCircle() ? target.NewCircle(points[0], arc->GetRadius())
                               : target.NewArc(points[0], points[1], points[2]);
    if (TQuRefCast<KYxSpline2>(curve)) {
        const auto copy = target.NewGeometry<KYxSpline2>(L"Spline");
        copy->Define(points);
        return copy;
    }
    if (const auto handle = TQuRefCast<KYxHandle2>(curve)) {
        const auto copy = target.NewGeometry<KYxHandle2>(L"Handle");
        copy->Define(CopyOf(handle->GetOwnerSpline()), points[2], points[0], points[1]);
        return copy;
    }
    const std::unique_ptr<PkGeEntity3d> entity = curve->GetGeometry();
    if (const auto ellipse = TQuRefCast<KYxEllipticArc2>(curve)) {
        const auto& course = static_cast<const PkGeEllipArc3d&>(*entity);
        const PkGePoint2d center = ellipse->GetCenter()->GetPosition();
        const auto copy = target.NewGeometry<KYxEllipticArc2>(L"Ellipse");
        copy->Define(points[0], m_source->ToSketch(course.evalPoint(0)) - center,
                     course.evalPoint(std::numbers::pi / 2).distanceTo(course.center()),
                     ellipse->IsEllipse() ? nullptr : points[1], ellipse->IsEllipse() ? nullptr : points[2]);
        return copy;
    }
    if (TQuRefCast<KYxRefSpline>(curve)) {
        const auto& course = static_cast<const PkGeSpline3d&>(*entity);
        std::vector<PkGePoint2d> places;
        for (size_t i = 0; i < course.GetFitPointCount(); ++i)
            places.push_back(m_source->ToSketch(course.evalPoint(course.GetKnot(i))) + way);
        const auto copy = target.NewGeometry<KYxRefSpline>(L"Spline");
        copy->Define(places);
        return copy;
    }
    return {};
}

// --- What holds between the copies -----------------------------------------------------------------------------------

JAxResult SketchCopy::Bind(KYxPlanarSketch& target, const KYxConstraint2& constraint, const PkGeVector2d& way)
{
    // Those of texts, pictures and patterns come and go with them.
    return CopyConstraint<KYxDimensionConstraint2, KYxConstraint2, KYxCoincident2, KYxMidPoint2, KYxDistanceDimension2,
                          KYxDirectedDistance2, KYxRadius2, KYxDiameter2, KYxAngle2, KYxAngle3Points2>(
        target, constraint, [this](const TQuRef<KYxGeometry2>& each) { return CopyOf(each); }, way);
}

} // namespace kyx
