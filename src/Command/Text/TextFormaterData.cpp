/*
 * Turns the lists that belong to a text into strings that a dialog preset can hold, and rebuilds
 * the lists from them. On saving, a list class writes its records through WriteList, keeps the
 * result as its value and has the dialog pass it on. On loading, Read parses the value and only
 * then clears and refills the list of the string. CanLoad runs the same Read with a null text as a
 * trial, so Read must not touch the text before parsing has succeeded. Annotation symbols take
 * part in the passing and the updated mark, but write no list here.
 */
#include "Command/Text/TextFormaterData.h"

#include "Command/Text/TextFormater.h"
#include "QvSrv/Text/TextProperties.h"
#include "Windows/Text/Format.h"
#include "WyKernel/Fragment.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "tqu/Database.h"
#include "tqu/Stream.h"

namespace {

// A parameter goes by its name.
struct StoredParameter
{
    KYxEmbeddedParameter shown{};
    bool isOfModel = false; // from which the dialog takes values; others are lost in another document
};

// Serves writing and reading alike, so the order of the fields is the stored format: a field added
// or moved here no longer fits values already kept in presets. Members not named here are not
// stored.
template <class Archive> void TQuFields(Archive& archive, StoredParameter& parameter)
{
    KYxEmbeddedParameter& shown = parameter.shown;
    archive(shown.scalar, shown.name, shown.precision, shown.decimalComma, shown.leadingZeros, shown.trailingZeros,
            parameter.isOfModel);
}

template <class Record> std::wstring WriteList(const std::vector<Record>& records, const ZOxSceneDoc& document)
{
    // An empty list becomes an empty string, which LoadFromPreset takes as nothing to restore.
    if (records.empty())
        return {};
    TQuWriter writer(document.GetTQuDb().MainSegment());
    writer(records);
    return FromUtf8(writer.Text());
}

template <class Record>
bool ReadList(const std::wstring& value, const ZOxSceneDoc& document, std::vector<Record>& records)
{
    if (value.empty())
        return true;
    const std::string text = ToUtf8(value);
    TQuReader reader(document.GetTQuDb().MainSegment(), text);
    reader(records);
    // Text left over after the records counts as a failure too, so a value that merely begins like
    // a valid list is refused.
    return !reader.HasFailed() && reader.IsAtEnd();
}

TQuRef<KYxFragment> FindTargetParamRep(const QVxTextFormater& formater)
{
    // The document that supplies model properties goes before the text's own. Write and Read both
    // come here, so they mean the same model by isOfModel.
    const ZOxSceneDoc* const source = formater.GetModelPropertySourceDoc();
    return KAxDocUtil::GetFragment(source ? source : formater.GetTextObjectDocument());
}

} // namespace

QVxTextFormaterData::QVxTextFormaterData(UINT controlId, QVxTextFormater& formater)
    : JEVxLegacyDialogCustomData(controlId, &formater), m_formater(formater)
{
}

bool QVxTextFormaterData::SaveToPreset()
{
    // The list classes call this last, so a save that fails on the way leaves the mark as it was.
    // Loading sets the mark in the same manner.
    m_isUpdated = false;
    return true;
}

bool QVxTextFormaterData::LoadFromPreset()
{
    m_isUpdated = true;
    return true;
}

// --- Lists of the text -----------------------------------------------------------------------------------------------

bool QVxTextListFormaterData::CanLoad(const std::wstring& value) const
{
    const ZOxSceneDoc* const document = m_formater.GetTextObjectDocument();
    return document && Read(value, *document, nullptr);
}

bool QVxTextListFormaterData::SaveToPreset()
{
    const TQuRef<KYxString>& text = m_formater.GetString();
    const ZOxSceneDoc* const document = m_formater.GetTextObjectDocument();
    if (!text || !document)
        return false;
    // The value has to be in place first, as PassValueToPresets is given nothing but the control's
    // id.
    SetValue(Write(*text, *document));
    if (m_formater.IsPresetsSupported() && !m_formater.PassValueToPresets(int(GetControlId())))
        return false;
    return QVxTextFormaterData::SaveToPreset();
}

bool QVxTextListFormaterData::LoadFromPreset()
{
    const TQuRef<KYxString>& text = m_formater.GetString();
    const ZOxSceneDoc* const document = m_formater.GetTextObjectDocument();
    if (GetValue().empty())
        return QVxTextFormaterData::LoadFromPreset(); // the list is as applying the preset has left it
    // Loading insists on preset support, whereas saving does without it and just keeps the value.
    if (!text || !document || !m_formater.IsPresetsSupported() || !Read(GetValue(), *document, text.get()))
        return false;
    text->SetFormattedValue(text->GetOriginalValue()); // its codes find their places now
    return QVxTextFormaterData::LoadFromPreset();
}

std::wstring QVxModelParamsTextFormaterData::Write(const KYxString& text, const ZOxSceneDoc& document) const
{
    const TQuRef<KYxFragment> model = FindTargetParamRep(m_formater);
    std::vector<StoredParameter> stored;
    for (const KYxEmbeddedParameter& parameter : text.GetParaList()) {
        StoredParameter& entry = stored.emplace_back();
        // Has to be found out from the live scalar, as the stored copy loses it below.
        entry.isOfModel = parameter.scalar && parameter.scalar->GetFragment() == model;
        entry.shown = parameter;
        // With the scalar gone, the name is all that Read has to find the variable again.
        entry.shown.name = parameter.GetName();
        entry.shown.scalar = {};
    }
    return WriteList(stored, document);
}

bool QVxModelParamsTextFormaterData::Read(const std::wstring& value, const ZOxSceneDoc& document, KYxString* text) const
{
    std::vector<StoredParameter> stored;
    if (!ReadList(value, document, stored))
        return false;
    if (!text)
        return true;
    const TQuRef<KYxFragment> model = FindTargetParamRep(m_formater);
    text->ClearParaList();
    for (StoredParameter& parameter : stored) {
        // Parameters that are not of the model are added all the same, without a scalar. Example:
        // of three stored ones the second is foreign; all three are added in their old order, and
        // the second refers to no variable.
        if (parameter.isOfModel && model)
            parameter.shown.scalar = model->FindVariable(parameter.shown.name);
        text->AddParameter(parameter.shown);
    }
    return true;
}

std::wstring QVxDPropsTextFormaterData::Write(const KYxString& text, const ZOxSceneDoc& document) const
{
    // Works on a copy, so the text keeps its values. Value, path and births are left out of what
    // is stored.
    std::vector<QVxTextParameter> properties = text.GetTextParaList();
    for (QVxTextParameter& property : properties) {
        property.value.clear();
        property.path = {};
        property.births.clear();
    }
    return WriteList(properties, document);
}

bool QVxDPropsTextFormaterData::Read(const std::wstring& value, const ZOxSceneDoc& document, KYxString* text) const
{
    std::vector<QVxTextParameter> properties;
    if (!ReadList(value, document, properties))
        return false;
    if (!text)
        return true;
    text->ClearTextParaList();
    for (const QVxTextParameter& property : properties)
        text->AddTextParameter(property);
    // Comes after the last property is added, since the stored ones arrive without value, path or
    // births.
    QVxTextProperties::Update(*text, document.GetTQuDb());
    return true;
}

std::wstring QVxHyperlinkParamsFormaterData::Write(const KYxString& text, const ZOxSceneDoc& document) const
{
    return WriteList(text.GetHyperlinkParameters(), document);
}

bool QVxHyperlinkParamsFormaterData::Read(const std::wstring& value, const ZOxSceneDoc& document, KYxString* text) const
{
    std::vector<KYxHyperlinkParameter> links;
    if (!ReadList(value, document, links))
        return false;
    if (!text)
        return true;
    text->ClearHyperlinkParameters();
    for (const KYxHyperlinkParameter& link : links)
        text->AddHyperlinkParameter(link.first, link.second);
    return true;
}

// --- Annotation symbols ----------------------------------------------------------------------------------------------

void QVxAnnoTextFormaterData::ClearCustomData()
{
    // Has to be asked before ClearCollection empties the symbols: the mark tells whether there was
    // anything to clear.
    SetUpdated(!m_symbols.GetSymbols().empty());
    QVxTextFormaterData::ClearCustomData();
    ClearCollection();
}

bool QVxAnnoTextFormaterData::SaveToPreset()
{
    if (m_formater.IsPresetsSupported() && !m_formater.PassValueToPresets(int(GetControlId())))
        return false;
    return QVxTextFormaterData::SaveToPreset();
}

bool QVxAnnoTextFormaterData::LoadFromPreset()
{
    // Without preset support this fails before the base class sets the updated mark.
    return m_formater.IsPresetsSupported() && QVxTextFormaterData::LoadFromPreset();
}
