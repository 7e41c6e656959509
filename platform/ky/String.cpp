/*
 * Places texts in plane sketches. A text has no position of its own: it depends on a constraint,
 * which holds the point at the upper left corner of its box, and the text stores only the size.
 * The corners are computed from both, and the sketch is found through the constraint too.
 */
#include "ky/String.h"

#include "ky/Description.h"
#include "ky/PlanarSketch.h"
#include "WyKernel/Fragment.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxString, KYxNode)
TQU_META_IMPL(KYxTextPointConstraint, KYxConstraint2)

KYxString::KYxString() = default;
KYxTextPointConstraint::KYxTextPointConstraint() = default;

TQuRef<KYxString> KYxString::Create(KYxPlanarSketch& sketch, ETextType type, const std::wstring& value,
                                    const PkGePoint2d& upperLeft, double height)
{
    // The point and the constraint are made first, because the text is tied to the sketch only by
    // depending on the constraint.
    const auto constraint =
        sketch.NewConstraintOf<KYxTextPointConstraint>(KYxConstraint2Type::TextAtPoint, {sketch.NewPoint(upperLeft)});
    const auto text = sketch.GetFragment()->New<KYxString>();
    text->SetName(sketch.NewName(L"Text"));
    text->m_type = type;
    text->m_value = value;
    text->m_height = height;
    text->SetDependencies({constraint});
    return text;
}

TQuRef<KYxTextPointConstraint> KYxString::GetConstraint() const
{
    return KYxFragment::GetImmediateKindOfPredecessor<KYxTextPointConstraint>(*this);
}

TQuRef<KYxPlanarSketch> KYxString::GetPlanarSketch() const
{
    const TQuRef<KYxTextPointConstraint> constraint = GetConstraint();
    return constraint ? constraint->GetPlanarSketch() : nullptr;
}

PkGePoint2d KYxString::GetLowerLeft() const
{
    // The point is the upper left corner, so the height is taken off y. A point at (2,5) and a
    // size of (3,1) give (2,4) here and (5,5) for the upper right. Both need a text with a
    // constraint.
    return GetConstraint()->GetPoint()->GetPosition() + PkGeVector2d{0, -m_size->y};
}

PkGePoint2d KYxString::GetUpperRight() const
{
    return GetConstraint()->GetPoint()->GetPosition() + PkGeVector2d{m_size->x, 0};
}

JAxResult KYxString::SetBox(const PkGePoint2d& lowerLeft, const PkGePoint2d& upperRight)
{
    m_size = PkGePoint2d{upperRight.x - lowerLeft.x, upperRight.y - lowerLeft.y};
    // The point goes to the left of one corner and the top of the other: (2,4) and (5,5) drag it
    // to (2,5).
    return GetPlanarSketch()->Drag(GetConstraint()->GetPoint(), {lowerLeft.x, upperRight.y});
}

TQuRef<KYxString> KYxTextPointConstraint::GetString() const
{
    for (const TQuRef<KYxNode>& dependent : GetDependents())
        if (const auto text = TQuRefCast<KYxString>(dependent))
            return text;
    return {};
}

std::wstring KYxTextPointConstraint::Describe() const
{
    const TQuRef<KYxString> text = GetString();
    if (!text)
        return L"text";
    return KYxDescription(L"text", text->GetName())
        .AddText(L"reads", text->GetValue())
        .Add(L"from", text->GetLowerLeft())
        .Add(L"to", text->GetUpperRight());
}
