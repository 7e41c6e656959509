// Styles of texts and of tolerance frames, as far as dialogs read them.
#pragma once

#include "JAxShared/SmartPtr.h"
#include "tqu/Interface.h"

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
