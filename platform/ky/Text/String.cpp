/*
 * Turns the coded value of a text into what is read, and ties texts in a sketch to the points and
 * curves where they lie. KYxFormattedText splits the value into pieces; KYxString keeps their
 * joined text as its current value and computes it anew when the value is set, when a dependency
 * changes and after loading. The scalars of embedded parameters are made dependencies, which is
 * how a change of them reaches the text. Codes refer to parameters and links by their place in
 * lists, so those lists must be filled before the value is set.
 */
#include "ky/Text/String.h"

#include "QOBSrv/Parser.h"
#include "WyKernel/Fragment.h"
#include "ky/Description.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Text/TextField.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxString, KYxInstance)
TQU_META_IMPL(KYxTextPointConstraint, KYxConstraint2)

std::vector<KYxTextPiece> KYxFormattedText::GetPieces() const
{
    // There is a last piece at all times, because each token reads its font and may add to its
    // text. A text that ends with a link or a fraction therefore ends with an empty piece.
    std::vector<KYxTextPiece> pieces{{.text = {}, .font = defaultFont}};
    int alignment = 0; // of fractions
    // Replaces the last piece if that has no text yet, so that a font code at the very start, or
    // two in a row, leave no empty piece behind.
    const auto begin = [&](KYxTextPiece piece) -> KYxTextPiece& {
        if (pieces.back().text.empty())
            pieces.pop_back();
        return pieces.emplace_back(std::move(piece));
    };
    for (const QOBxToken& token : QOBxParser::Parse(value)) {
        // A copy, since begin may remove the piece from which it comes.
        const int font = pieces.back().font;
        std::wstring& text = pieces.back().text;
        // Places count from 0. A negative number becomes a huge one here, and is passed over by
        // the same checks as a place beyond the end of its list.
        const size_t place = size_t(token.number);
        switch (token.kind) {
        case QOBxToken::Text:
            text += token.text;
            break;
        case QOBxToken::Parameter:
            if (place < parameters.size())
                text += parameters[place].GetValueText();
            break;
        case QOBxToken::TextParameter:
            if (place < textParameters.size())
                text += textParameters[place].GetShownText();
            break;
        case QOBxToken::DimensionValue:
            // The value of the dimension isn't among the fields of this text, so its token stays
            // visible in the result.
            text += KYxTextField::DimValueTokenStr;
            break;
        case QOBxToken::Hyperlink:
            if (place >= hyperlinks.size())
                break;
            begin({.text = hyperlinks[place].first, .font = font, .isLink = true});
            // The text after a link starts a piece with the same font that is no link. "See", a
            // link and a full stop thus give three pieces.
            pieces.push_back({.text = {}, .font = font});
            break;
        case QOBxToken::Stack:
            // A fraction takes the alignment of the latest alignment code before it, or 0 if there
            // was none.
            begin(
                {.text = token.stack.text, .font = font, .stackScale = token.stack.scale, .stackAlignment = alignment});
            pieces.push_back({.text = {}, .font = font});
            break;
        case QOBxToken::Numbering:
            text += QOBxParser::GetNumberingLabel(token.numbering) + L" ";
            break;
        case QOBxToken::Font:
            begin({.text = {}, .font = token.number});
            break;
        case QOBxToken::StackAlignment:
            alignment = token.number;
            break;
        }
    }
    for (KYxTextPiece& piece : pieces)
        for (const wchar_t lineBreak : {L'\r', L'\v'}) // between paragraphs, and in one
            std::ranges::replace(piece.text, lineBreak, L'\n');
    return pieces;
}

std::wstring KYxFormattedText::GetCurrentValue() const
{
    std::wstring text;
    for (const KYxTextPiece& piece : GetPieces())
        text += piece.text;
    return text;
}

KYxString::KYxString() = default;
KYxTextPointConstraint::KYxTextPointConstraint() = default;

TQuRef<KYxString> KYxString::Create(KYxPlanarSketch& sketch, ETextType type, const std::wstring& value,
                                    const PkGePoint2d& upperLeft, double height)
{
    // The constraint comes first because the text depends on it, and later finds its point and its
    // sketch through it.
    const auto constraint =
        sketch.NewConstraintOf<KYxTextPointConstraint>(KYxConstraint2Type::TextAtPoint, {sketch.NewPoint(upperLeft)});
    const auto text = sketch.GetFragment()->New<KYxString>();
    text->SetName(sketch.NewName(L"Text"));
    text->m_type = type;
    text->SetValue(value);
    text->m_height = height;
    text->SetDependencies({constraint});
    return text;
}

TQuRef<KYxString> KYxString::CreateAlong(const TQuRef<KYxCurve2>& curve, double height)
{
    // The curve must belong to a sketch and have at least one point. The text is held at the first
    // one, and also depends on the curve itself, by which GetCurve finds it. Its value is still
    // empty.
    KYxPlanarSketch& sketch = *curve->GetPlanarSketch();
    const auto constraint =
        sketch.NewConstraintOf<KYxTextPointConstraint>(KYxConstraint2Type::TextAtPoint, {curve->GetPoints().front()});
    const auto text = sketch.GetFragment()->New<KYxString>();
    text->SetName(sketch.NewName(L"Text"));
    text->m_type = OnCurve;
    text->m_height = height;
    text->SetDependencies({constraint, curve});
    return text;
}

void KYxString::SetValue(const std::wstring& value)
{
    // What looks like a code in a plain text has to be escaped, or the parser would take it for
    // one.
    SetFormattedValue(QOBxBaseUtil::EscapeSpecialChars(value));
}

void KYxString::SetFormattedValue(const std::wstring& value)
{
    m_value = value;
    // A text outside a model, such as one that is being edited, is read anew when it is set.
    if (GetFragment()) {
        // The scalars are replaced by those of the present parameter list, each of them once,
        // while the constraint and the curve stay. With the dependencies {constraint, a} and the
        // parameters b and b the result is {constraint, b}, and changes of a no longer reach the
        // text.
        std::vector<TQuRef<KYxNode>> dependencies;
        for (const TQuRef<KYxNode>& dependency : GetDependencies())
            if (!TQuRefCast<KYxScalar>(dependency))
                dependencies.push_back(dependency);
        for (const KYxEmbeddedParameter& parameter : m_parameters)
            if (parameter.scalar && !std::ranges::count(dependencies, parameter.scalar))
                dependencies.push_back(parameter.scalar);
        SetDependencies(dependencies);
    }
    UpdateCurrentValue();
}

void KYxString::SetFormattedDimValue(const std::wstring& value)
{
    const std::wstring_view shown = KYxTextField::DimValueTokenStr;
    std::wstring codes = value;
    // The search goes on at the start of the code just put in, so it ends only if that code
    // doesn't contain the shown token itself.
    for (size_t place = codes.find(shown); place != std::wstring::npos; place = codes.find(shown, place))
        codes.replace(place, shown.size(), QOBxParser::BuildFieldParamToken(QOBxParser::DimensionValueToken, 1));
    SetFormattedValue(codes);
}

KYxFormattedText KYxString::GetFormattedText() const
{
    return {m_value, m_defaultFont, m_parameters.Get(), m_textParameters.Get(), m_hyperlinks.Get()};
}

void KYxString::SetFormattedText(const KYxFormattedText& text)
{
    m_defaultFont = text.defaultFont;
    m_parameters = text.parameters;
    m_textParameters = text.textParameters;
    m_hyperlinks = text.hyperlinks;
    // The value is set last, because this collects the dependencies and reads the text from the
    // lists assigned above.
    SetFormattedValue(text.value);
}

std::wstring KYxString::Describe() const
{
    return KYxDescription(GetConstraint() ? L"text" : L"note", GetName()).AddText(L"reads", GetCurrentValue());
}

void KYxString::UpdateCurrentValue()
{
    m_currentValue = GetFormattedText().GetCurrentValue();
}

// Just fills the list: the dependencies and the current value follow when the value is set. The
// first parameter gets the place 0.
int KYxString::AddParameter(const KYxEmbeddedParameter& parameter)
{
    m_parameters.push_back(parameter);
    return int(m_parameters.size()) - 1;
}

int KYxString::AddTextParameter(const QVxTextParameter& parameter)
{
    m_textParameters.push_back(parameter);
    return int(m_textParameters.size()) - 1;
}

int KYxString::AddHyperlinkParameter(const std::wstring& text, const std::wstring& address)
{
    m_hyperlinks.push_back({text, address});
    return int(m_hyperlinks.size()) - 1;
}

TQuRef<KYxTextPointConstraint> KYxString::GetConstraint() const
{
    return KYxFragment::GetImmediateKindOfPredecessor<KYxTextPointConstraint>(*this);
}

TQuRef<KYxCurve2> KYxString::GetCurve() const
{
    return KYxFragment::GetImmediateKindOfPredecessor<KYxCurve2>(*this);
}

void KYxString::SetCurve(const TQuRef<KYxCurve2>& curve)
{
    // The new curve takes the place of the former one, while the constraint and the scalars are
    // kept.
    std::vector<TQuRef<KYxNode>> dependencies{curve};
    for (const TQuRef<KYxNode>& dependency : GetDependencies())
        if (!TQuRefCast<KYxCurve2>(dependency))
            dependencies.push_back(dependency);
    SetDependencies(dependencies);
    const TQuRef<KYxTextPointConstraint> constraint = GetConstraint();
    // The point that holds the text moves to the first point of the new curve as well. The text
    // must already have its constraint.
    constraint->Bind(curve->GetPlanarSketch(), constraint->GetType(), {curve->GetPoints().front()});
}

TQuRef<KYxPlanarSketch> KYxString::GetPlanarSketch() const
{
    const TQuRef<KYxTextPointConstraint> constraint = GetConstraint();
    return constraint ? constraint->GetPlanarSketch() : nullptr;
}

// The point is the upper left corner, so the box hangs below it. At the point (2, 7) a box 4 wide
// and 3 high reaches from (2, 4) to (6, 7).
PkGePoint2d KYxString::GetLowerLeft() const
{
    return GetConstraint()->GetPoint()->GetPosition() + PkGeVector2d{0, -m_size->y};
}

PkGePoint2d KYxString::GetUpperRight() const
{
    return GetConstraint()->GetPoint()->GetPosition() + PkGeVector2d{m_size->x, 0};
}

JAxResult KYxString::SetBox(const PkGePoint2d& lowerLeft, const PkGePoint2d& upperRight)
{
    // The size is set before the drag and whatever comes of it; the result tells about the drag
    // alone.
    m_size = PkGePoint2d{upperRight.x - lowerLeft.x, upperRight.y - lowerLeft.y};
    return GetPlanarSketch()->Drag(GetConstraint()->GetPoint(), {lowerLeft.x, upperRight.y});
}

TQuRef<KYxString> KYxTextPointConstraint::GetString() const
{
    for (const TQuRef<KYxNode>& dependent : GetDependents())
        if (const auto text = TQuRefCast<KYxString>(dependent))
            return text;
    return {};
}

bool KYxTextPointConstraint::IsWhole() const
{
    const TQuRef<KYxString> text = GetString();
    // A constraint without a text is allowed, since it is made before its text. If there is a
    // text, that must have this constraint as its own.
    return ConstraintBase::IsWhole() && GetPoint() && (!text || text->GetConstraint().get() == this);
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
