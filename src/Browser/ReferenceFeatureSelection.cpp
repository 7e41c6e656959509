/*
 * Keeps what identifies a reference feature in the browser, and answers activation with an empty
 * request, so that no change to the feature starts from here.
 */
#include "Browser/ReferenceFeatureSelection.h"

#include "Scene/Special/Browser/Resources.h"
#include "ZOSrv/ChangeRequest.h"

QVxRFSelection::QVxRFSelection(const QExAbsPath& path, const std::wstring& label, const TQuRef<KYxFeature>& feature,
                               const TQuRef<QVxReferenceFeatureEntry>& entry)
    : QVxBrowserSelection(SelectionTypeID(), MSG_REFERENCE_FEATURE, path), m_label(label), m_feature(feature),
      m_entry(entry)
{
}

JAxResult QVxRFSelection::Activate(SmartPtr<ZOxChangeRequest>& request)
{
    request = nullptr;
    return {};
}
