// Styles of texts and of tolerance frames, as far as dialogs read them.
#pragma once

#include "KU/LineProperties.h"
#include "KU/StylesManager.h"
#include "Windows/SmartPtr.h"
#include "tqu/Interface.h"

// How texts look that name the style. Sizes are centimetres.
struct ZExTextStyleData
{
    enum ELineSpacing : int
    {
        Single,
        Double,
        OneAndHalf,
        Multiple, // of the lines' height
        Exact,
    };

    std::wstring face = L"Tahoma";
    double size = 0.35;
    double aspectRatio = 1; // of the width of characters to that of the face
    bool isBold = false;
    bool isItalic = false;
    bool isUnderlined = false;
    bool italicizesSymbols = false; // when it is italic

    int horizontal = 0; // left, centre, right
    int vertical = 0;   // top, middle, bottom
    double angle = 0;   // degrees
    bool isColorByLayer = true;
    JOxColor color{0, 0, 0, 1};
    int lineSpacingType = Single;
    double lineSpacing = 1; // the multiple, or the exact distance

    bool operator==(const ZExTextStyleData&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, ZExTextStyleData& data)
    {
        fields(L"Font", data.face);
        fields(L"Size", data.size);
        fields(L"AspectRatio", data.aspectRatio);
        fields(L"Bold", data.isBold);
        fields(L"Italic", data.isItalic);
        fields(L"Underline", data.isUnderlined);
        fields(L"ItalicSymbols", data.italicizesSymbols);
        fields(L"Horizontal", data.horizontal);
        fields(L"Vertical", data.vertical);
        fields(L"Angle", data.angle);
        fields(L"ColorByLayer", data.isColorByLayer);
        fields(L"Color", data.color);
        fields(L"LineSpacingType", data.lineSpacingType);
        fields(L"LineSpacing", data.lineSpacing);
    }
};

class ZExTextStyle : public KUxStyleOf<ZExTextStyleData>
{
    TQU_META(ZExTextStyle)

public:
    ZExTextStyle();
    ~ZExTextStyle() override;

    static const char* GetInternalStylesCollectionNameStatic() { return KUxStylesManager::c_TextStyleCollection; }
    const char* GetCollectionName() const override { return GetInternalStylesCollectionNameStatic(); }

    const std::wstring& GetFontFace() const { return GetData().face; }
    double GetFontSize() const { return GetData().size; }
    double GetAspectRatio() const { return GetData().aspectRatio; }
    bool IsBold() const { return GetData().isBold; }
    bool IsItalic() const { return GetData().isItalic; }
    bool IsUnderline() const { return GetData().isUnderlined; }
    bool IsItalicizeSymbols() const { return GetData().italicizesSymbols; }
    int GetVerticalJustification() const { return GetData().vertical; }
    double GetRotationAngle() const { return GetData().angle; } // degrees

    // --- For other modules
    int GetHorizontalJustification() const { return GetData().horizontal; }
    const JOxColor& GetColor() const { return GetData().color; }
};

class ZExTextStyleWrapper : public CountedObj
{
public:
    ZExTextStyleWrapper(TQuRef<TQuIDed> object, int gdtFontId) : m_object(std::move(object)), m_gdtFontId(gdtFontId) {}

    const TQuRef<TQuIDed>& GetObject() const { return m_object; }
    int GetGdtFontId() const { return m_gdtFontId; } // of its symbols

private:
    TQuRef<TQuIDed> m_object;
    int m_gdtFontId;
};

// Which symbols a document offers, a bit for each.
class ZExFeatureControlFrameStyleWrapper : public CountedObj
{
public:
    ZExFeatureControlFrameStyleWrapper(uint32_t gdt, uint32_t auxiliary, uint64_t additional)
        : m_gdt(gdt), m_auxiliary(auxiliary), m_additional(additional)
    {
    }

    uint32_t GetGdtSymbols() const { return m_gdt; }
    uint32_t GetAuxSymbols() const { return m_auxiliary; }
    uint64_t GetAdditionalSymbols() const { return m_additional; }

private:
    uint32_t m_gdt, m_auxiliary;
    uint64_t m_additional;
};

// The styles of a document that has a drafting standard.
class ZExStandardStyles : public QOxInterface
{
public:
    virtual SmartPtr<ZExFeatureControlFrameStyleWrapper> GetFCFStyle() const = 0;
};
constexpr JAxGUID JAxGuidForZExStandardStyles = JAxGUID::FromName("ZExStandardStyles");

class ZExSymStyleWrapUtils
{
public:
    // Of the object's document; null when it has no drafting standard.
    static SmartPtr<ZExFeatureControlFrameStyleWrapper> GetFCFStyle(const TQuRefBase& object)
    {
        const auto* styles = TQu::InterfaceSet(object).Find<ZExStandardStyles>(JAxGuidForZExStandardStyles);
        return styles ? styles->GetFCFStyle() : nullptr;
    }
};
