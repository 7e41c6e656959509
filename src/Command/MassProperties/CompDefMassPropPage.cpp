/*
 * Measures a component in its place in an assembly with a single request, rather than solid by
 * solid. The component is given either directly or by an occurrence path, and the direct one has
 * precedence wherever both are looked at. If neither leads anywhere, availability is asked of the
 * document's own database.
 */
#include "Command/MassProperties/CompDefMassPropPage.h"

#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/PlaceholderComponent.h"
#include "ky/Component/Component.h"

QVxCompDefMassPropPage::QVxCompDefMassPropPage(ZOxSceneDoc* document, const CString& name, ZOxExtendPropSheet* sheet,
                                               bool isMaterialEditable, bool areOverridesAllowed)
    : QVxMassPropPage(document, isMaterialEditable, areOverridesAllowed), m_name(name)
{
    m_sheet = sheet;
}

QVxCompDefMassPropPage::QVxCompDefMassPropPage(ZOxSceneDoc* document, const YAZxPassiveOccPath& path,
                                               const PkGeMatrix3d& transform, const CString& name,
                                               ZOxExtendPropSheet* sheet)
    : QVxCompDefMassPropPage(document, name, sheet)
{
    SetPath(path, transform);
}

QVxCompDefMassPropPage::QVxCompDefMassPropPage(ZOxSceneDoc* document, const TQuRef<KYxComponentInstance>& component,
                                               const PkGeMatrix3d& transform, const CString& name,
                                               ZOxExtendPropSheet* sheet)
    : QVxCompDefMassPropPage(document, name, sheet, false, true)
{
    // A directly given component starts with overrides allowed and its material fixed, as the
    // arguments above say.
    m_component = component;
    m_transform = transform;
}

void QVxCompDefMassPropPage::SetDef(const TQuRef<KYxComponentInstance>& component, const PkGeMatrix3d& transform)
{
    m_component = component;
    m_transform = transform;
    // This only ever switches overrides on; a virtual component leaves the permission as it was.
    if (!KYxPlaceholderComponent::IsVirtual(component))
        m_areOverridesAllowed = true;
}

void QVxCompDefMassPropPage::SetPath(const YAZxPassiveOccPath& path, const PkGeMatrix3d& transform)
{
    // The path has effect only while m_component is empty, since GetPath and GetMassProps look at
    // the component first.
    m_path = path;
    m_transform = transform;
}

// A path that leads nowhere is like none: the document itself is measured.
KYxOccurrencePath QVxCompDefMassPropPage::GetPath() const
{
    // A component given directly becomes a path of one step.
    if (m_component)
        return KYxOccurrencePath({m_component});
    return m_document ? KYxOccurrenceUtil::GetPath(KYxComponent::Of(m_document->GetTQuDb()), m_path)
                      : KYxOccurrencePath();
}

TQuRef<KYxComponentInstance> QVxCompDefMassPropPage::GetCompDef() const
{
    return GetPath().Last();
}

JAxResult QVxCompDefMassPropPage::GetMassProps(const VYxMassPropRequestor& requestor, bool accumulates)
{
    // Cleared before the request, so that a failure can't leave values of an earlier measurement
    // behind.
    m_state.Invalidate();
    const auto request = m_component ? MakeCounted<QVxMassPropsRequest>(m_component, &requestor)
                                     : MakeCounted<QVxMassPropsRequest>(m_document, m_path, &requestor);
    return GetMassProps(request, requestor, accumulates);
}

bool QVxCompDefMassPropPage::IsMassPropAvailable(const VYxMassPropRequestor& requestor) const
{
    // An occurrence is asked through its path; only an empty path leads on to the document's
    // interface.
    if (const KYxOccurrencePath path = GetPath(); !path.IsEmpty())
        return KYxOccurrenceMassProps::IsMassPropertiesAvailable(path, requestor);
    const auto* massProp =
        m_document ? TQu::InterfaceSet(m_document->GetTQuDb()).Find<QOxMassProp>(JAxGuidForQOxMassProp) : nullptr;
    return massProp && massProp->IsAvailable(requestor);
}

bool QVxCompDefMassPropPage::IsOccModifiedByFeature() const
{
    // A component that was given without a path doesn't count as modified here.
    return m_document && !m_path.IsEmpty() && KYxOccurrenceMassProps::IsModifiedByFeature(GetPath());
}
