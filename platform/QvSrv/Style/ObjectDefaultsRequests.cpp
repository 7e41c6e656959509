#include "QvSrv/Style/ObjectDefaultsRequests.h"

#include "QvSrv/Style/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/StandardStyle.h"

namespace {

// All entries, one of them changed. None when there is no such entry.
template <class Change>
KUxStyleValues ChangeEntry(const KUxObjectDefaultsStyle& style, std::string_view name, const Change& change)
{
    KUxObjectDefaultsData data = style.GetData();
    const auto entry = std::ranges::find(data.entries, name, &KUxObjectDefaultsStyleEntry::internalName);
    if (entry == data.entries.end())
        return {};
    change(*entry);
    KUxStyleValues values;
    KUxStyleFieldWriter writer(values);
    KUxStyleFields(writer, data);
    return values;
}

} // namespace

// --- The composite ---------------------------------------------------------------------------------------------------

QVxObjectDefaultsRequest::QVxObjectDefaultsRequest()
    : ZOxGenericCompositeRequest(MSG_QV_OBJECT_DEFAULTS, TQU_CHANGES_MODEL)
{
}

TQuRef<KUxObjectDefaultsStyle> QVxObjectDefaultsRequest::FindStyle(const std::wstring& name,
                                                                   const ZOxSceneDoc& document) const
{
    if (name.empty() && m_style)
        return TQuRefCast<KUxObjectDefaultsStyle>(m_style);
    if (const std::wstring& wanted = name.empty() ? m_name : name; !wanted.empty())
        return TQuRefCast<KUxObjectDefaultsStyle>(KUxStylesManager::FindStyle(
            document.GetTQuDb(), {KUxObjectDefaultsStyle::GetInternalStylesCollectionNameStatic(), wanted}));
    const TQuRef<ZExStandardStyle> standard = ZExStandardManager::GetCurrentStandardStyle(document);
    return standard ? standard->ObjectDefaults() : nullptr;
}

// --- Its requests ----------------------------------------------------------------------------------------------------

QVxObjectDefaultsSubRequest::QVxObjectDefaultsSubRequest(QVxObjectDefaultsRequest* parent, std::wstring style,
                                                         std::wstring newName, const TQuRef<ZOxStyle>& standard)
    : QVxStandardSubStyleRequestBase(KUxObjectDefaultsStyle::GetInternalStylesCollectionNameStatic(), {},
                                     std::move(newName), {}, standard),
      m_parent(parent), m_styleName(std::move(style))
{
}

JAxResult QVxObjectDefaultsSubRequest::_Execute(ZOxSceneDoc* document)
{
    JAxResult result = Prepare(*document);
    if (result.IsOk())
        result = QVxStandardSubStyleRequestBase::_Execute(document);
    if (result.IsOk())
        m_parent->StyleData(GetStyle());
    return result;
}

JAxResult QVxObjectDefaultsSubRequest::Prepare(ZOxSceneDoc& document)
{
    m_target = m_parent->FindStyle(m_styleName, document);
    if (!m_target)
        return JAxResult(MSG_QV_NO_STYLE, {m_styleName.empty() ? m_parent->NameData() : m_styleName});
    SetStyle(m_target->GetStyleName());
    return {};
}

QVxAddObjectDefaultsRequest::QVxAddObjectDefaultsRequest(QVxObjectDefaultsRequest* parent, std::wstring name,
                                                         std::wstring copied, const TQuRef<ZOxStyle>& standard)
    : QVxObjectDefaultsSubRequest(parent, std::move(copied), {}, standard), m_name(std::move(name))
{
}

JAxResult QVxAddObjectDefaultsRequest::Prepare(ZOxSceneDoc& document)
{
    const JAxResult result = QVxObjectDefaultsSubRequest::Prepare(document);
    if (result.IsError())
        return result;
    SetValues(ValuesOf(Target()->GetData()));
    SetDescription(Target()->GetStyleDescription());
    SetStyle({});
    SetName(m_name.empty() ? Parent().NameData() : m_name);
    return {};
}

QVxRenameObjectDefaultsRequest::QVxRenameObjectDefaultsRequest(QVxObjectDefaultsRequest* parent,
                                                               const TQuRef<ZOxStyle>& style, std::wstring newName)
    : QVxObjectDefaultsSubRequest(parent, style ? style->GetStyleName() : L"", std::move(newName))
{
    parent->StyleData(style); // the requests before this one don't know the new name
}

QVxDefaultsDescriptionRequest::QVxDefaultsDescriptionRequest(QVxObjectDefaultsRequest* parent, std::wstring style,
                                                             const std::wstring& text)
    : QVxObjectDefaultsSubRequest(parent, std::move(style))
{
    SetDescription(text);
}

QVxDefaultStyleRequest::QVxDefaultStyleRequest(QVxObjectDefaultsRequest* parent, std::wstring style, std::string entry,
                                               std::string collection, std::wstring objectStyle)
    : QVxObjectDefaultsSubRequest(parent, std::move(style)),
      m_entry(std::move(entry)), m_objectStyle{std::move(collection), std::move(objectStyle)}
{
}

JAxResult QVxDefaultStyleRequest::Prepare(ZOxSceneDoc& document)
{
    const JAxResult result = QVxObjectDefaultsSubRequest::Prepare(document);
    if (result.IsOk())
        SetValues(ChangeEntry(*Target(), m_entry, [&](auto& entry) { entry.objectStyle = m_objectStyle; }));
    return result;
}

QVxDefaultLayerRequest::QVxDefaultLayerRequest(QVxObjectDefaultsRequest* parent, std::wstring style, std::string entry,
                                               std::wstring layer)
    : QVxObjectDefaultsSubRequest(parent, std::move(style)),
      m_entry(std::move(entry)), m_layer{KUxStylesManager::c_LayersCollection, std::move(layer)}
{
}

JAxResult QVxDefaultLayerRequest::Prepare(ZOxSceneDoc& document)
{
    const JAxResult result = QVxObjectDefaultsSubRequest::Prepare(document);
    if (result.IsOk())
        SetValues(ChangeEntry(*Target(), m_entry, [&](auto& entry) { entry.layer = m_layer; }));
    return result;
}
