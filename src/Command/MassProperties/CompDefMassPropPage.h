// The page of a component in one of its places in an assembly, which is measured as a whole.
#pragma once

#include "Command/MassProperties/MassPropPage.h"

class QVxCompDefMassPropPage : public QVxMassPropPage
{
public:
    // The name stands behind that of the file in the text for the clipboard.
    QVxCompDefMassPropPage(ZOxSceneDoc* document, const CString& name, ZOxExtendPropSheet* sheet,
                           bool isMaterialEditable = false, bool areOverridesAllowed = false);
    QVxCompDefMassPropPage(ZOxSceneDoc* document, const YAZxPassiveOccPath& path, const PkGeMatrix3d& transform,
                           const CString& name, ZOxExtendPropSheet* sheet);
    QVxCompDefMassPropPage(ZOxSceneDoc* document, const TQuRef<KYxComponentInstance>& component,
                           const PkGeMatrix3d& transform, const CString& name, ZOxExtendPropSheet* sheet);

    void SetPath(const YAZxPassiveOccPath& path, const PkGeMatrix3d& transform);
    TQuRef<KYxComponentInstance> GetCompDef() const override;

    JAxResult GetMassProps(const VYxMassPropRequestor& requestor, bool accumulates) override;
    bool IsMassPropAvailable(const VYxMassPropRequestor& requestor) const override;
    CString GetClipboardHeader() const override;
    bool IsOccModifiedByFeature() const override;

    // --- For other modules
    void SetDef(const TQuRef<KYxComponentInstance>& component, const PkGeMatrix3d& transform);

private:
    using QVxMassPropPage::GetMassProps;
    KYxOccurrencePath GetPath() const;

    TQuRef<KYxComponentInstance> m_component; // empty: the path says which
    YAZxPassiveOccPath m_path;
    CString m_name;
};
