// What presets of the text formatting dialog hold beside controls: the fields, links and symbols of the edited text.
#pragma once

#include "WJ/PresetsSupport.h"
#include "Ze/FormaterSymbols.h"

class KYxString;
class QVxTextFormater;
class ZOxSceneDoc;

class QVxTextFormaterData : public JEVxLegacyDialogCustomData
{
public:
    QVxTextFormaterData(UINT controlId, QVxTextFormater& formater);

    bool HasBeenUpdated() const { return m_isUpdated; } // by a preset
    void SetUpdated(bool isUpdated) { m_isUpdated = isUpdated; }

    virtual bool CanLoad(const std::wstring& /*value*/) const { return true; } // false: it is damaged
    bool SaveToPreset() override;
    bool LoadFromPreset() override; // false, and the text stays as it was, when the value is damaged

protected:
    QVxTextFormater& m_formater;

private:
    bool m_isUpdated = false;
};

// A list of the text, whose places stand in the text's codes.
class QVxTextListFormaterData : public QVxTextFormaterData
{
public:
    using QVxTextFormaterData::QVxTextFormaterData;

    bool CanLoad(const std::wstring& value) const override;
    bool SaveToPreset() override;
    bool LoadFromPreset() override;

protected:
    // What the list holds, without what only the document knows; empty when there is nothing in it.
    virtual std::wstring Write(const KYxString& text, const ZOxSceneDoc& document) const = 0;
    // Without a text the value is only checked.
    virtual bool Read(const std::wstring& value, const ZOxSceneDoc& document, KYxString* text) const = 0;
};

// Parameters are found again by their names, in the model that the dialog takes values from.
class QVxModelParamsTextFormaterData : public QVxTextListFormaterData
{
public:
    static constexpr UINT kControlId = 4278;

    explicit QVxModelParamsTextFormaterData(QVxTextFormater& formater) : QVxTextListFormaterData(kControlId, formater)
    {
    }

protected:
    std::wstring Write(const KYxString& text, const ZOxSceneDoc& document) const override;
    bool Read(const std::wstring& value, const ZOxSceneDoc& document, KYxString* text) const override;
};

// Properties of documents, which get the values that they have now.
class QVxDPropsTextFormaterData : public QVxTextListFormaterData
{
public:
    static constexpr UINT kControlId = 4277;

    explicit QVxDPropsTextFormaterData(QVxTextFormater& formater) : QVxTextListFormaterData(kControlId, formater) {}

protected:
    std::wstring Write(const KYxString& text, const ZOxSceneDoc& document) const override;
    bool Read(const std::wstring& value, const ZOxSceneDoc& document, KYxString* text) const override;
};

class QVxHyperlinkParamsFormaterData : public QVxTextListFormaterData
{
public:
    static constexpr UINT kControlId = 4281;

    explicit QVxHyperlinkParamsFormaterData(QVxTextFormater& formater) : QVxTextListFormaterData(kControlId, formater)
    {
    }

protected:
    std::wstring Write(const KYxString& text, const ZOxSceneDoc& document) const override;
    bool Read(const std::wstring& value, const ZOxSceneDoc& document, KYxString* text) const override;
};

// The annotation symbols among the letters. Who opens the dialog for an annotation derives from this class, and makes,
// edits and removes the annotations that the symbols stand for.
class QVxAnnoTextFormaterData : public QVxTextFormaterData
{
public:
    static constexpr UINT kControlId = 4276;

    explicit QVxAnnoTextFormaterData(QVxTextFormater& formater) : QVxTextFormaterData(kControlId, formater) {}

    // False: nothing was done.
    virtual bool OnDialogInitializeAnnotation(int /*index*/) { return false; }
    virtual bool OnDialogAddAnnotation(int /*kind*/) { return false; } // see ZExFormaterSymbolData
    virtual bool OnDialogEditAnnotation(int /*index*/) { return false; }
    virtual bool OnDialogUpdateAnnotations() { return false; }

    void ClearCollection() { m_symbols.Clear(); }
    ZExFormaterSymbolsCollection& GetCollection() { return m_symbols; }
    const ZExFormaterSymbolsCollection& GetCollection() const { return m_symbols; }
    bool HasCollectionBeenUpdated() const { return HasBeenUpdated() || m_symbols.HasOrderChanged(); }

    void ClearCustomData() override;
    bool SaveToPreset() override;
    bool LoadFromPreset() override;

    // --- For other modules
    void AddToCollection(const SmartPtr<ZExFormaterSymbolData>& symbol) { m_symbols.Add(symbol); }

private:
    ZExFormaterSymbolsCollection m_symbols;
};
