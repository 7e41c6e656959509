/*
 * Creates the two settings dialogs on first use and ties their controls to the records they edit.
 * Both live behind pointers of this file, so each caller of Shared gets the same dialog with the
 * settings chosen so far. DeleteDebugGraphDialogs ends that, and references handed out before are
 * then dangling.
 */
#include "DebugCommands/Dump/DebugGraphDialogs.h"

#include "DebugCommands/Dump/DumpDocGraphManager.h"
#include "DebugCommands/Dump/Resources.h"
#include "JAx/ProcessCreator.h"

#include <climits>

namespace {
QVxGraphPrefsDlg* s_graphPrefs = nullptr;
QVxNodeFiltersDlg* s_nodeFilters = nullptr;

// Takes the pointer itself by reference, so that the new dialog is kept in the static variable and
// found by the next call.
template <class Dialog> Dialog& NeedDialog(Dialog*& dialog)
{
    if (!dialog)
        dialog = new Dialog;
    return *dialog;
}
} // namespace

void DeleteDebugGraphDialogs()
{
    // The pointers are null before the destructors run, so a second call deletes nothing.
    delete std::exchange(s_graphPrefs, nullptr);
    delete std::exchange(s_nodeFilters, nullptr);
}

QVxGraphPrefsDlg& QVxGraphPrefsDlg::Shared()
{
    return NeedDialog(s_graphPrefs);
}

QVxNodeFiltersDlg& QVxNodeFiltersDlg::Shared()
{
    return NeedDialog(s_nodeFilters);
}

BEGIN_MESSAGE_MAP(QVxGraphPrefsDlg, QVxDialog)
ON_COMMAND(ID_GRAPH_HELP, OnHelp)
END_MESSAGE_MAP()

QVxGraphPrefsDlg::QVxGraphPrefsDlg() : QVxDebugSettingsDlg(IDD_GRAPH_PREFS)
{
    // The controls are tied to m_edited once, here. Ask refills that record before it opens the
    // dialog, so the ties needn't be renewed.
    fields.Number(IDC_GRAPH_PREDECESSOR_DEPTH, m_edited.PredecessorDepth, 0, INT_MAX);
    fields.Number(IDC_GRAPH_SUCCESSOR_DEPTH, m_edited.SuccessorDepth, 0, INT_MAX);
    fields.Check(IDC_GRAPH_GROUPING, m_edited.UseGrouping);
    fields.Check(IDC_GRAPH_SHADING, m_edited.UseShading);
    fields.Check(IDC_GRAPH_HIGHLIGHT_NEW, m_edited.HighlightNewlyAddedNodesAndConnections);
    fields.Check(IDC_GRAPH_COMPACT_LABELS, m_edited.RemoveExtraneousInformationFromNodes);
    fields.Check(IDC_GRAPH_HIDE_UNCONNECTED, m_edited.HideNodesWithNoVisibleConnections);
    fields.Check(IDC_GRAPH_ONE_DIRECTION, m_edited.ExpandNodesOnlyInTheDirectionOfTraversal);
    fields.Check(IDC_GRAPH_OWN_FRAGMENT, m_edited.DoNotExpandNodesAcrossSubFragments);
}

void QVxGraphPrefsDlg::OnHelp()
{
    // The program's path holds spaces and so needs its own quotes; the help page is quoted
    // separately as its argument.
    JAxProcessCreator(L"\"C:\\Program Files\\Internet Explorer\\iexplore.exe\" " +
                          QuoteForCommandLine(GetGraphvizPath("/Grapher_Preferences_Help.htm")),
                      JAxProcessCreator::NewConsole);
}

QVxNodeFiltersDlg::QVxNodeFiltersDlg() : QVxDebugSettingsDlg(IDD_NODE_FILTERS)
{
    // Four checks choose by health. The other eight form four pairs: one check for the nodes in a
    // state, one for those not in it.
    fields.Check(IDC_FILTER_HEALTHY, m_edited.ShowHealthyNodes);
    fields.Check(IDC_FILTER_COMATOSE, m_edited.ShowComatoseNodes);
    fields.Check(IDC_FILTER_SICK, m_edited.ShowSickNodes);
    fields.Check(IDC_FILTER_DEAD, m_edited.ShowDeadNodes);
    fields.Check(IDC_FILTER_CONSISTENT, m_edited.ShowConsistentNodes);
    fields.Check(IDC_FILTER_EDITED, m_edited.ShowEditedNodes);
    fields.Check(IDC_FILTER_BEHIND, m_edited.ShowBehindNodes);
    fields.Check(IDC_FILTER_SUPPRESSED, m_edited.ShowSuppressedNodes);
    fields.Check(IDC_FILTER_NOT_CONSISTENT, m_edited.ShowNotConsistentNodes);
    fields.Check(IDC_FILTER_NOT_EDITED, m_edited.ShowNotEditedNodes);
    fields.Check(IDC_FILTER_NOT_BEHIND, m_edited.ShowNotBehindNodes);
    fields.Check(IDC_FILTER_NOT_SUPPRESSED, m_edited.ShowNotSuppressedNodes);
}
