/*
 * Redraws chosen contents of a plane sketch in a target sketch, moved by one fixed vector. The
 * constructors gather objects through Visit, which puts texts, pictures and block instances into
 * lists of their own and leaves the rest to the base as geometry. Draw works through these lists
 * in an order that matters: what creates its own points comes first, then the remaining geometry,
 * then the texts that need a copied curve, and constraints last. The steps note copies by their
 * originals in m_copies, where later steps look up what they build on. An instance whose block
 * belongs to another model starts a nested copy through CopyBlock.
 */
#include "ky/Sketch/SketchCopy.h"

#include "ky/Part/Part.h"
#include "ky/Resources.h"
#include "tqu/TakeMembers.h"

#include <algorithm>
#include <limits>
#include <numbers>

namespace kyx {

// Visit calls the virtual VisitOther. That reaches the override of this class because the base and
// the three lists are already built when this body runs; the same calls in the constructor of the
// base wouldn't.
SketchCopy::SketchCopy(const TQuRef<KYxPlanarSketch>& source, const std::vector<TQuRef<KYxNode>>& objects)
    : SketchCopyBase(source)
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
    // Block instances come along here, being geometry themselves. Where these geometries include
    // points or lines that a text or picture draws for itself, DrawGeometries later skips them,
    // since they have a copy by then.
    for (const TQuRef<KYxGeometry2>& geometry : source->GetGeometries())
        Visit(geometry);
}

// --- What is copied --------------------------------------------------------------------------------------------------

bool SketchCopy::VisitOther(const TQuRef<KYxNode>& object)
{
    if (const auto text = TQuRefCast<KYxString>(object)) {
        // Without its constraint a text has no point from which DrawText could take the place, so
        // it is left out. Returning true still ends Visit, which would otherwise go on to treat it
        // as geometry.
        if (!text->GetConstraint())
            return true;
        // The curve has to be among the geometries, or DrawText finds no copy of it and drops the
        // text. For a text without a curve this does nothing, as Visit ignores null.
        Visit(text->GetCurve());
        m_texts.push_back(text);
        return true;
    }
    if (const auto picture = TQuRefCast<KYxPicture>(object)) {
        // GetMiddle and DrawPicture use the frame without testing it, so a picture that has none
        // must not get into the list.
        if (picture->GetFrame())
            m_pictures.push_back(picture);
        return true;
    }
    const auto instance = TQuRefCast<KYxRigidSetInstance2>(object);
    if (instance && instance->GetBlock())
        m_instances.push_back(instance);
    return bool(instance);
}

namespace {
// Starts inside out, with the low corner at plus and the high one at minus infinity, so that the
// first point sets both: after adding (2, 3) alone, low and high are both (2, 3).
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
        // Geometry that gives no curve in space adds nothing to the box.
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
        // Steps through the multiples of a quarter turn within the interval. From 0.5 to 4, the
        // start is rounded up to 1.571, then comes 3.142, and 4.712 is past the end.
        for (double angle = std::ceil(start / kQuarter) * kQuarter; angle <= end; angle += kQuarter)
            Add(toSketch(course->evalPoint(angle)));
    }
    // An empty box still has low above high and gives a default point; the formula would add
    // opposite infinities there and yield no number. Testing x is enough, because Add sets both
    // coordinates together.
    PkGePoint2d GetMiddle() const { return m_low.x > m_high.x ? PkGePoint2d() : m_low + (m_high - m_low) * 0.5; }

private:
    static constexpr double kFar = std::numeric_limits<double>::infinity();

    PkGePoint2d m_low{kFar, kFar}, m_high{-kFar, -kFar};
};

void AddBlock(Box& box, const KYxRigidSetInstance2& instance, const PkGeMatrix3d& toSketch)
{
    // The transform of the instance applies first, then the way out through the blocks around it.
    // For inner instances this product is passed on: with one moved by (10, 0) inside another
    // moved by (5, 0), the point (1, 0) lands at (16, 0).
    const PkGeMatrix3d toOuter = toSketch * instance.GetTransform();
    const KYxSketchRigidSetDef& block = *instance.GetBlock();
    const auto place = [&](const PkGePoint2d& inBlock) {
        const PkGePoint3d point = toOuter * PkGePoint3d{inBlock.x, inBlock.y, 0};
        return PkGePoint2d{point.x, point.y};
    };
    box.Add(place(block.GetInsertPoint()->GetPosition()));
    for (const TQuRef<KYxGeometry2>& geometry : block.GetGeometries()) {
        // A curve gives its points in space, so they go through ToSketch of the block before place
        // carries them on outward.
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
    // Needs a pass of its own before the points are measured: Visit lists points ahead of the
    // curve drawn through them, so a single pass would count a centre before it is known to be
    // one.
    std::set<TQuRef<KYxPoint2>> ofCurves; // the centre of an arc lies outside of it
    for (const TQuRef<KYxGeometry2>& geometry : m_geometries)
        if (const auto curve = TQuRefCast<KYxCurve2>(geometry)) {
            ofCurves.insert(curve->GetPoints().begin(), curve->GetPoints().end());
            // A handle isn't measured, but its points were already put into the set above, so they
            // don't widen the box either.
            if (!curve->IsHandle())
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

JAxResult SketchCopy::Draw(KYxPlanarSketch& target, const PkGeVector2d& way)
{
    // Both are read by all that follows, by DrawCopy of the geometry as well as by Bind, so they
    // must be set before anything is drawn.
    m_copies.target = &target;
    m_copies.way = way;
    ParameterCopies own(target.GetFragment());
    // With parameters set from outside, BindCopies leaves the linking to whoever set them; the
    // local ones are linked before Draw returns.
    ParameterCopies& parameters = m_parameters ? *m_parameters : own;
    const auto drawTexts = [&](bool areAlongCurves) {
        for (const TQuRef<KYxString>& text : m_texts)
            if (bool(text->GetCurve()) == areAlongCurves)
                if (const TQuRef<KYxString> copy = DrawText(*text))
                    parameters.TakeText(text, copy, m_translator);
    };
    drawTexts(false);
    for (const TQuRef<KYxPicture>& picture : m_pictures)
        DrawPicture(*picture);
    // An error ends the drawing at once; what was drawn until then stays in the target.
    for (const TQuRef<KYxRigidSetInstance2>& instance : m_instances)
        if (JAxResult error = DrawInstance(instance); error.IsError())
            return error;
    // By now the points made by texts, pictures and instances are in m_copies. Curves through them
    // are attached to those points, and no second point is drawn in the same place.
    DrawGeometries();
    drawTexts(true);
    return BindCopies(parameters);
}

// Empty when the curve along which it runs couldn't be drawn.
TQuRef<KYxString> SketchCopy::DrawText(const KYxString& text)
{
    TQuRef<KYxString> copy;
    if (const TQuRef<KYxCurve2> original = text.GetCurve()) {
        const TQuRef<KYxCurve2> curve = CopyOf(original);
        if (!curve)
            return {};
        copy = KYxString::CreateAlong(curve, text.GetHeight());
    } else {
        const TQuRef<KYxPoint2> point = text.GetConstraint()->GetPoint();
        // The text makes its own point at the moved place. Taking that as the copy of the original
        // point lets geometry and constraints which hang on it find it again.
        copy = KYxString::Create(*m_copies.target, text.GetTextType(), {}, point->GetPosition() + m_copies.way,
                                 text.GetHeight());
        Take(point, copy->GetConstraint()->GetPoint());
    }
    // Height and place were given on creation, so they aren't in the list; taking the place from
    // the original would undo the move.
    TQu::TakeMembers(*copy, text,
                     {"name", "value", "currentValue", "defaultFont", "parameters", "textParameters", "hyperlinks"});
    return copy;
}

void SketchCopy::DrawPicture(const KYxPicture& picture)
{
    const uint32_t number = picture.GetItemNumber();
    // The item number counts within one document. With a translator it is exchanged for the number
    // that the picture has in the other one.
    const auto copy = KYxPicture::Create(*m_copies.target, m_translator ? m_translator->GetPicture(number) : number,
                                         picture.GetPosition() + m_copies.way, picture.GetWidth(), picture.GetHeight());
    // Original and copy are matched by their index, which requires that both frames list the same
    // kinds in the same order. Corners are moved one by one; the lines between them follow.
    const auto& frame = picture.GetFrame()->GetGeometries();
    const auto& newFrame = copy->GetFrame()->GetGeometries();
    for (size_t i = 0; i < frame.size(); ++i) {
        if (const auto corner = TQuRefCast<KYxPoint2>(frame[i])) // it may have been turned
            TQuRefCast<KYxPoint2>(newFrame[i])->SetPosition(corner->GetPosition() + m_copies.way);
        Take(frame[i], newFrame[i]);
    }
}

JAxResult SketchCopy::DrawInstance(const TQuRef<KYxRigidSetInstance2>& instance)
{
    KYxPlanarSketch& target = *m_copies.target;
    TQuRef<KYxSketchRigidSetDef> block = instance->GetBlock();
    if (block->GetFragment() != target.GetFragment()) {
        // A target that is itself a block doesn't become the owner of a block copied for it: that
        // goes to the sketch of the folder which holds the target. Without such a folder the
        // target is the owner.
        const auto* around = dynamic_cast<const KYxSketchRigidSetDef*>(&target);
        const TQuRef<KYxPlanarSketch> owner =
            around && around->GetFolder() ? around->GetFolder()->GetPlanarSketch() : TQuRef(&target);
        // The original is fetched from the instance again because block receives the result. The
        // contents go into m_copies too, so that constraints on geometry inside the block find
        // their counterparts.
        if (JAxResult error =
                CopyBlock(*instance->GetBlock(), owner, m_translator, block, m_parameters, &m_copies.copies);
            error.IsError())
            return error;
    }
    const TQuRef<KYxPoint2> place = instance->GetInsertPoint();
    const auto copy =
        KYxRigidSetInstance2::Create(target, block, place->GetPosition() + m_copies.way, instance->GetAngle());
    // Nothing was created, so there is nothing to take; the caller gets an error with the name of
    // the block.
    if (!copy)
        return JAxResult(MSG_KY_BLOCK_IN_ITSELF, {block->GetName()});
    Take(instance, copy);
    Take(place, copy->GetInsertPoint());
    return {};
}

namespace {
using Contents = std::map<TQuRef<KYxGeometry2>, TQuRef<KYxGeometry2>>;

// Each with the one of the same kind that was drawn at the same turn. Where there are more or fewer by now, nobody
// knows which is which.
void Pair(const KYxSketchRigidSetDef& block, const KYxSketchRigidSetDef& same, Contents& contents)
{
    std::map<const TQuMetaType*, std::vector<TQuRef<KYxGeometry2>>> kinds, sameKinds;
    for (const TQuRef<KYxGeometry2>& each : block.GetGeometries())
        kinds[each->GetMeta()].push_back(each);
    for (const TQuRef<KYxGeometry2>& each : same.GetGeometries())
        sameKinds[each->GetMeta()].push_back(each);
    for (const auto& [kind, geometries] : kinds) {
        // A kind that is missing on the other side gives an empty list here, so its sizes differ
        // and it stays unpaired.
        const std::vector<TQuRef<KYxGeometry2>>& others = sameKinds[kind];
        // The sizes are compared per kind: four lines on both sides are paired first with first
        // and so on, while three arcs against two are all left out.
        for (size_t i = 0; i < geometries.size() && geometries.size() == others.size(); ++i) {
            contents[geometries[i]] = others[i];
            const auto inner = TQuRefCast<KYxRigidSetInstance2>(geometries[i]);
            if (inner && inner->GetBlock())
                if (const TQuRef<KYxSketchRigidSetDef> other = TQuRefCast<KYxRigidSetInstance2>(others[i])->GetBlock())
                    Pair(*inner->GetBlock(), *other, contents);
        }
    }
}
} // namespace

JAxResult SketchCopy::CopyBlock(const KYxSketchRigidSetDef& block, const TQuRef<KYxPlanarSketch>& owner,
                                CopyTranslator* translator, TQuRef<KYxSketchRigidSetDef>& copy,
                                ParameterCopies* parameters, Contents* contents)
{
    // Fetched before the new block is created, which would otherwise find its own name taken.
    const auto there = KYxSketchUtil::GetAllSketchRigidSetDefs(*owner->GetFragment());
    const bool isSameModel = block.GetFragment() == owner->GetFragment();
    // Across models the GUID decides whether the block was brought over before. Its content is
    // then not drawn again, only paired with what is there.
    if (!isSameModel)
        for (const TQuRef<KYxSketchRigidSetDef>& each : there)
            if (each->GetGuid() == block.GetGuid()) {
                copy = each;
                if (contents)
                    Pair(block, *each, *contents);
                return {};
            }
    const bool isNameTaken = std::ranges::any_of(
        there, [&](const TQuRef<KYxSketchRigidSetDef>& each) { return each->GetName() == block.GetName(); });
    copy = KYxSketchRigidSetDef::Create(owner, isNameTaken ? std::wstring() : block.GetName());
    // The GUID lets the next copy into that model find this block. Within one model it isn't
    // passed on, since two blocks would then share it.
    if (!isSameModel)
        copy->SetGuid(block.GetGuid());
    SketchCopy content{TQuRef<KYxPlanarSketch>(const_cast<KYxSketchRigidSetDef*>(&block))};
    content.SetTranslator(translator);
    content.SetParameters(parameters);
    // The new block already has its insert point. Noting it before Draw keeps DrawGeometries from
    // drawing another one, and attaches to it what was drawn through the original.
    content.Take(block.GetInsertPoint(), copy->GetInsertPoint());
    // No shift here: the content keeps its coordinates in the block, and the instance alone
    // carries the place.
    const JAxResult error = content.Draw(*copy, {});
    if (contents)
        contents->insert(content.GetCopies().begin(), content.GetCopies().end());
    return error;
}

} // namespace kyx
