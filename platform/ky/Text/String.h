// Texts of a model. One in a sketch fills a box that lies at a point of the sketch; others belong to what they
// describe. Parameters, properties and links that a text shows follow the model.
#pragma once

#include "ky/Instance.h"
#include "ky/Parameters/TextParameters.h"
#include "ky/Sketch/Constraint2.h"
#include "ky/Text/TextLook.h"

class KYxLine2;
class KYxTextPointConstraint;

// A stretch of a text that looks the same.
struct KYxTextPiece
{
    std::wstring text;
    int font = -1; // id; −1: that of the text's style
    bool isLink = false;
    double stackScale = 0; // of the parts of a fraction, which is a piece of its own; 0: it is none
    int stackAlignment = 0;
};

// All that is to be read in a text. The value has codes; see QOBSrv/Parser.h.
struct KYxFormattedText
{
    std::wstring value;
    int defaultFont = -1; // id; −1: that of the text's style
    std::vector<KYxEmbeddedParameter> parameters{};
    std::vector<QVxTextParameter> textParameters{};
    std::vector<KYxHyperlinkParameter> hyperlinks{};

    std::vector<KYxTextPiece> GetPieces() const; // as it is read now
    std::wstring GetCurrentValue() const;        // the same without formats

    bool operator==(const KYxFormattedText&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, KYxFormattedText& text)
{
    archive(text.value, text.defaultFont, text.parameters, text.textParameters, text.hyperlinks);
}

// How a text lies on the line or arc along which it runs.
struct KYxTextPath
{
    double offset = 0;       // from the curve
    double startAngle = 0;   // of an arc, on the way of the text; on a circle it says where that is attached
    bool isClockwise = true; // otherwise it begins at the line's end
    bool isOutside = true;   // above the line, or outside of the circle

    bool operator==(const KYxTextPath&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, KYxTextPath& path)
{
    archive(path.offset, path.startAngle, path.isClockwise, path.isOutside);
}

class KYxString : public KYxInstance
{
    TQU_META(KYxString)

public:
    enum ETextType : uint32_t // files hold the numbers
    {
        AtPoint = 0,
        OnCurve = 1,
        OfGeometry = 2, // its outlines count as curves
    };
    friend constexpr ETextType TQuLast(ETextType) { return OfGeometry; }

    KYxString();

    static TQuRef<KYxString> Create(KYxPlanarSketch& sketch, ETextType type, const std::wstring& value,
                                    const PkGePoint2d& upperLeft, double height);
    static TQuRef<KYxString> CreateAlong(const TQuRef<KYxCurve2>& curve, double height);

    ETextType GetTextType() const { return m_type; }
    void SetTextType(ETextType type) { m_type = type; }             // of one that is edited outside of a sketch
    const std::wstring& GetValue() const { return m_currentValue; } // as it is read now
    void SetValue(const std::wstring& value);                       // without formats

    // --- What the text shows
    const std::wstring& GetOriginalValue() const { return m_value; } // with codes
    const std::wstring& GetCurrentValue() const { return m_currentValue; }
    void SetFormattedValue(const std::wstring& value);    // with codes
    void SetFormattedDimValue(const std::wstring& value); // "<<>>" is the dimension's value
    KYxFormattedText GetFormattedText() const;
    void SetFormattedText(const KYxFormattedText& text);

    int GetDefaultFont() const { return m_defaultFont; }
    void SetDefaultFont(int font) { m_defaultFont = font; }

    // Places in these lists stand in the codes of the value, which is set after them. Adding gives the place.
    const std::vector<KYxEmbeddedParameter>& GetParaList() const { return m_parameters; }
    int AddParameter(const KYxEmbeddedParameter& parameter);
    void ClearParaList() { m_parameters.clear(); }
    const std::vector<QVxTextParameter>& GetTextParaList() const { return m_textParameters; }
    bool HasTextParameters() const { return !m_textParameters.empty(); }
    int AddTextParameter(const QVxTextParameter& parameter);
    void ClearTextParaList() { m_textParameters.clear(); }
    const std::vector<KYxHyperlinkParameter>& GetHyperlinkParameters() const { return m_hyperlinks; }
    int AddHyperlinkParameter(const std::wstring& text, const std::wstring& address);
    void ClearHyperlinkParameters() { m_hyperlinks.clear(); }

    const KYxTextLook& GetLook() const { return m_look; }
    void SetLook(const KYxTextLook& look) { m_look = look; }

    // --- In a sketch
    double GetHeight() const { return m_height; } // of its letters, unless their font has another one
    void SetHeight(double height) { m_height = height; }
    double GetRotationAngle() const { return m_angle; }
    void SetRotationAngle(double angle) { m_angle = angle; } // about the point

    TQuRef<KYxTextPointConstraint> GetConstraint() const;
    TQuRef<KYxCurve2> GetCurve() const; // a line or an arc along which it runs; empty for a text at a point
    void SetCurve(const TQuRef<KYxCurve2>& curve);
    const KYxTextPath& GetPath() const { return m_path; }
    void SetPath(const KYxTextPath& path) { m_path = path; }
    TQuRef<KYxPlanarSketch> GetPlanarSketch() const;

    // The corners in the sketch, before it is turned. Both are at the point while the text has no box of its own.
    PkGePoint2d GetLowerLeft() const;
    PkGePoint2d GetUpperRight() const;
    JAxResult SetBox(const PkGePoint2d& lowerLeft, const PkGePoint2d& upperRight);   // moves the point
    void SetSize(const PkGeVector2d& size) { m_size = PkGePoint2d{size.x, size.y}; } // of the box
    bool HasBox() const { return m_size->x > 0 || m_size->y > 0; }

    std::wstring Describe() const;

protected:
    void OnDependencyChanged() override { UpdateCurrentValue(); }
    void OnLoaded() override { UpdateCurrentValue(); }

private:
    void UpdateCurrentValue();

    TQuValue<ETextType> m_type{this, AtPoint, "type"};
    TQuValue<std::wstring> m_value{this, {}, "value"};
    TQuValue<std::wstring> m_currentValue{this, {}, "currentValue"};
    TQuValue<int> m_defaultFont{this, -1, "defaultFont"};
    TQuVector<KYxEmbeddedParameter> m_parameters{this, "parameters"};
    TQuVector<QVxTextParameter> m_textParameters{this, "textParameters"};
    TQuVector<KYxHyperlinkParameter> m_hyperlinks{this, "hyperlinks"};
    TQuValue<KYxTextLook> m_look{this, {}, "look"};
    TQuValue<double> m_height{this, 0.5, "height"};
    TQuValue<double> m_angle{this, 0, "angle"};
    TQuValue<PkGePoint2d> m_size{this, {}, "size"};
    TQuValue<KYxTextPath> m_path{this, {}, "path"};
};

// Holds a text at a point, its upper left corner.
class KYxTextPointConstraint : public KYxConstraint2
{
    TQU_META(KYxTextPointConstraint)

public:
    KYxTextPointConstraint();

    TQuRef<KYxPoint2> GetPoint() const { return TQuRefCast<KYxPoint2>(GetGeometries().at(0)); }
    TQuRef<KYxString> GetString() const;

    std::wstring Describe() const override;
    void AddTo(kyx::SketchSystem&) const override {}

protected:
    bool IsWhole() const override;
};
