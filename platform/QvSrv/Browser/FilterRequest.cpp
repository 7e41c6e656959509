/*
 * Switches one filter of a document's browser, or the extended names, without a transaction. An
 * undecided request first settles what the new state is and then applies it, so that executing it
 * again sets the same state instead of turning it over. GetFilter links the numbered types to the
 * names that the arrangement uses.
 */
#include "QvSrv/Browser/FilterRequest.h"

#include "QE/DocManager.h"
#include "QvQeObjects/Resources.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"

IMPLEMENT_CHANGE_REQUEST(QVxBrowserFilterRequest, ZOxNoTxnRequest, L"BrowserFilter")

QVxBrowserFilterRequest::QVxBrowserFilterRequest(EFilterType type)
    : ZOxNoTxnRequest(MSG_QV_BROWSER_FILTER, TQU_CHANGES_DISPLAY), m_type(type)
{
}

void QVxBrowserFilterRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Type", m_type);
    arguments(L"IsOn", m_isOn);
}

JAxStringResource QVxBrowserFilterRequest::GetFilter(EFilterType type)
{
    switch (type) {
    case Warnings:
        return MSG_QV_FILTER_WARNINGS;
    case Notes:
        return MSG_QV_FILTER_NOTES;
    case WorkFeatures:
        return MSG_QV_FILTER_WORK_FEATURES;
    case Documents:
        return MSG_QV_FILTER_DOCUMENTS;
    case AllWeldBeads:
        return MSG_QV_FILTER_ALL_WELD_BEADS;
    case ConsumedWeldBeads:
        return MSG_QV_FILTER_CONSUMED_WELD_BEADS;
    case UnconsumedWeldBeads:
        return MSG_QV_FILTER_UNCONSUMED_WELD_BEADS;
    case CoordinateSystems:
        return MSG_QV_FILTER_COORDINATE_SYSTEMS;
    case ExtendedNames:
        break;
    }
    // Numbers outside the enumeration, which an argument may bring, end here too, and _Execute
    // then changes nothing.
    return {};
}

JAxResult QVxBrowserFilterRequest::_Execute(ZOxSceneDoc* document)
{
    const QExDocManager* browser = QExDocManager::Of(document->GetTQuDb());
    // This comes before the test for a browser, as the preference doesn't need one.
    if (m_type == ExtendedNames) {
        ZOxPartPreferences& preferences = *KAxUtil::GetPreferences()->GetPartPreferences();
        if (m_isOn < 0)
            m_isOn = !preferences.GetExtendedNames();
        preferences.SetExtendedNames(m_isOn);
        QExEntry::SetModified();
        return {};
    }
    const JAxStringResource filter = GetFilter(EFilterType(m_type));
    if (!browser || filter.IsEmpty())
        return {};
    QExArrangement& arrangement = *browser->GetPathTranslator();
    // Must be settled before filters are removed below, or a filter that was on would look off and
    // be added again.
    if (m_isOn < 0)
        m_isOn = !arrangement.Filtered(filter);
    // Relies on the three numbers being consecutive. With consumed beads filtered, switching on
    // the filter for all beads leaves only that one; switching one off leaves none of the three.
    if (m_type >= AllWeldBeads && m_type <= UnconsumedWeldBeads)
        for (const EFilterType type : {AllWeldBeads, ConsumedWeldBeads, UnconsumedWeldBeads})
            arrangement.RemoveFilter(GetFilter(type));
    if (m_isOn)
        arrangement.AddFilter(filter);
    else
        arrangement.RemoveFilter(filter);
    return {};
}
