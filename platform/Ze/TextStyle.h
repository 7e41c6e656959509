// Styles of texts and of tolerance frames, as far as dialogs read them.
#pragma once

#include "JAxShared/SmartPtr.h"
#include "tqu/Interface.h"

// How texts look that name the style. Sizes are centimetres.
class ZExTextStyle
{
public:
    explicit ZExTextStyle(std::wstring name = {}, std::wstring face = L"Tahoma", double size = 0.35,
                          bool isBold = false, bool isItalic = false, double aspectRatio = 1)
        : m_name(std::move(name)), m_face(std::move(face)), m_size(size), m_aspectRatio(aspectRatio), m_isBold(isBold),
          m_isItalic(isItalic)
    {
    }

    const std::wstring& GetStyleName() const { return m_name; }
    const std::wstring& GetFontFace() const { return m_face; }
    double GetFontSize() const { return m_size; }
    double GetAspectRatio() const { return m_aspectRatio; } // of the width of characters to that of the face
    bool IsBold() const { return m_isBold; }
    bool IsItalic() const { return m_isItalic; }

    bool operator==(const ZExTextStyle&) const = default;

private:
    template <class Archive> friend void TQuFields(Archive& archive, ZExTextStyle& style)
    {
        archive(style.m_name, style.m_face, style.m_size, style.m_aspectRatio, style.m_isBold, style.m_isItalic);
    }

    std::wstring m_name;
    std::wstring m_face;
    double m_size;
    double m_aspectRatio;
    bool m_isBold;
    bool m_isItalic;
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
