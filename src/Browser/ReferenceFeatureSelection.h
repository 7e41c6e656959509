// Selections of features that follow one of another model: they can be changed only there.
#pragma once

#include "QvQeObjects/NodeEntry.h"
#include "Scene/Special/Browser/BrowserSelection.h"

// Holds the feature and its entry next to the path, so that users of the selection needn't search
// the browser for them.
class QVxRFSelection : public QVxBrowserSelection
{
public:
    QVxRFSelection(const QExAbsPath& path, const std::wstring& label, const TQuRef<KYxFeature>& feature,
                   const TQuRef<QVxReferenceFeatureEntry>& entry);
    // Static because the constructor passes it to the base before the object itself exists.
    static int32_t SelectionTypeID() { return 629; }

    const std::wstring& GetLabel() const { return m_label; }
    const TQuRef<KYxFeature>& GetFeature() const { return m_feature; }
    const TQuRef<QVxReferenceFeatureEntry>& GetReferenceFeatureEntry() const { return m_entry; }

    // Goes together with Activate, which then sets the request to null: callers must expect a yes
    // here and still get no request.
    virtual bool CanActivate() const { return true; }
    virtual JAxResult Activate(SmartPtr<ZOxChangeRequest>& request);

private:
    std::wstring m_label;
    TQuRef<KYxFeature> m_feature;
    TQuRef<QVxReferenceFeatureEntry> m_entry;
};
