/*
 * Moves the option records of the dump dialog between memory, the registry and the options dialog.
 * Each record names its values once, in OnRegistryEvent, and PreferenceExchange turns that list
 * into reads or writes. The options dialog binds its controls to copies of the graph and selection
 * records, so the caller's records stay as they are until it calls GetOptions. The node filters go
 * through the registry alone; the dialog takes them as a parameter but has no controls for them.
 */
#include "DebugCommands/Dump/DumpDocOptions.h"

#include "DebugCommands/Dump/Resources.h"
#include "JAx/PrefReg.h"

#include <climits>

namespace {
// The direction is fixed when it is made, so one list of names serves both and they can't drift
// apart. The key is only borrowed and isn't closed here.
class PreferenceExchange
{
public:
    PreferenceExchange(HKEY key, bool isReading) : m_key(key), m_isReading(isReading) {}

    // The variable is passed twice: by reference to take what is read, and by value as what is to
    // be written.
    void operator()(std::wstring_view name, bool& value) const { Exchange(name, value, value); }
    void operator()(std::wstring_view name, int32_t& value) const
    {
        // Numbers travel as uint32_t and come back with the same bits: -1 is written as 4294967295
        // and read as -1 again. The variable starts with the present value, so that one stays when
        // the read changes nothing.
        auto stored = uint32_t(value);
        Exchange(name, stored, stored);
        value = int32_t(stored);
    }

private:
    template <class Value> void Exchange(std::wstring_view name, Value& read, Value written) const
    {
        if (m_isReading)
            JAxPref_Reg::Read(m_key, name, read);
        else
            JAxPref_Reg::Write(m_key, name, written);
    }

    HKEY m_key;
    bool m_isReading;
};
} // namespace

bool QVxDumpDocGraphOptions::OnRegistryEvent(HKEY key, bool read)
{
    // The strings are the names under which the values are stored. When one is changed, the user's
    // earlier setting is no longer found; a member can be renamed freely.
    const PreferenceExchange exchange(key, read);
    exchange(L"DepthToExpandPredecesors", PredecessorDepth); // as it has always been spelled
    exchange(L"DepthToExpandSuccessors", SuccessorDepth);
    exchange(L"UseGrouping", UseGrouping);
    exchange(L"UseShading", UseShading);
    exchange(L"HighlightNewlyAddedNodesAndConnections", HighlightNewlyAddedNodesAndConnections);
    exchange(L"RemoveExtraneousInformationFromNodes", RemoveExtraneousInformationFromNodes);
    exchange(L"HideNodesWithNoVisibleConnections", HideNodesWithNoVisibleConnections);
    exchange(L"ExpandNodesOnlyInTheDirectionOfTraversal", ExpandNodesOnlyInTheDirectionOfTraversal);
    exchange(L"DoNotExpandNodesAcrossSubFragments", DoNotExpandNodesAcrossSubFragments);
    return true;
}

bool QVxDumpDocNodeFilters::OnRegistryEvent(HKEY key, bool read)
{
    // Four values for the health come first, then four for states and four for the lack of these
    // states.
    const PreferenceExchange exchange(key, read);
    exchange(L"ShowHealthyNodes", ShowHealthyNodes);
    exchange(L"ShowComatoseNodes", ShowComatoseNodes);
    exchange(L"ShowSickNodes", ShowSickNodes);
    exchange(L"ShowDeadNodes", ShowDeadNodes);
    exchange(L"ShowConsistentNodes", ShowConsistentNodes);
    exchange(L"ShowEditedNodes", ShowEditedNodes);
    exchange(L"ShowBehindNodes", ShowBehindNodes);
    exchange(L"ShowSuppressedNodes", ShowSuppressedNodes);
    exchange(L"ShowNotConsistentNodes", ShowNotConsistentNodes);
    exchange(L"ShowNotEditedNodes", ShowNotEditedNodes);
    exchange(L"ShowNotBehindNodes", ShowNotBehindNodes);
    exchange(L"ShowNotSuppressedNodes", ShowNotSuppressedNodes);
    return true;
}

bool QVxDumpDocSelectOptions::OnRegistryEvent(HKEY key, bool read)
{
    const PreferenceExchange exchange(key, read);
    exchange(L"DrawSelection", DrawSelection);
    exchange(L"DrawCoordinates", DrawCoordinates);
    exchange(L"IncludeCoreValues", IncludeCoreValues);
    // The types are stored as plain numbers, so their order must not change: with Local 0, Global
    // 1 and Sketch 2, reordering ECoordinates would give stored settings another meaning.
    exchange(L"SelectionType", SelectionType);
    exchange(L"CoordinatesType", CoordinatesType);
    exchange(L"SketchCoordinatesType", SketchCoordinatesType);
    return true;
}

QVxDumpDocOptionsDlg::QVxDumpDocOptionsDlg(const QVxDumpDocGraphOptions& graph, const QVxDumpDocNodeFilters&,
                                           const QVxDumpDocSelectOptions& select, CWnd* parent)
    : QVxDialogWithFields(IDD_DUMP_OPTIONS, nullptr, parent), m_graph(graph), m_select(select)
{
    // A depth can't be negative; 0 is allowed.
    fields.Number(IDC_DUMP_PREDECESSOR_DEPTH, m_graph.PredecessorDepth, 0, INT_MAX);
    fields.Number(IDC_DUMP_SUCCESSOR_DEPTH, m_graph.SuccessorDepth, 0, INT_MAX);
    fields.Check(IDC_DUMP_GROUPING, m_graph.UseGrouping);
    fields.Check(IDC_DUMP_SHADING, m_graph.UseShading);
    fields.Check(IDC_DUMP_HIGHLIGHT_NEW, m_graph.HighlightNewlyAddedNodesAndConnections);
    fields.Check(IDC_DUMP_COMPACT_LABELS, m_graph.RemoveExtraneousInformationFromNodes);
    fields.Check(IDC_DUMP_HIDE_UNCONNECTED, m_graph.HideNodesWithNoVisibleConnections);
    fields.Check(IDC_DUMP_ONE_DIRECTION, m_graph.ExpandNodesOnlyInTheDirectionOfTraversal);
    fields.Check(IDC_DUMP_OWN_FRAGMENT, m_graph.DoNotExpandNodesAcrossSubFragments);

    fields.Check(IDC_DUMP_DRAW_SELECTION, m_select.DrawSelection);
    fields.List(IDC_DUMP_SELECTION_TYPE, m_select.SelectionType, {MSG_DUMP_NATIVE, MSG_DUMP_CUSTOM});
    fields.Check(IDC_DUMP_DRAW_COORDINATES, m_select.DrawCoordinates);
    // The entries stand in the order of ECoordinates, because the position in the list is the
    // value: MSG_DUMP_SKETCH is the third, and Sketch is 2. Here the list ends before it, so
    // Sketch can be chosen only for sketch coordinates.
    fields.List(IDC_DUMP_COORDINATES_TYPE, m_select.CoordinatesType, {MSG_DUMP_LOCAL, MSG_DUMP_GLOBAL});
    fields.List(IDC_DUMP_SKETCH_COORDINATES_TYPE, m_select.SketchCoordinatesType,
                {MSG_DUMP_LOCAL, MSG_DUMP_GLOBAL, MSG_DUMP_SKETCH});
    fields.Check(IDC_DUMP_CORE_VALUES, m_select.IncludeCoreValues);
    fields.EnableWhile([this] { return m_select.DrawSelection; }, {IDC_DUMP_SELECTION_TYPE, IDC_DUMP_DRAW_COORDINATES});
    // DrawSelection is tested again, since DrawCoordinates keeps its value while its own box is
    // disabled. Without this test, these fields would stay enabled below a disabled box.
    fields.EnableWhile([this] { return m_select.DrawSelection && m_select.DrawCoordinates; },
                       {IDC_DUMP_COORDINATES_TYPE, IDC_DUMP_SKETCH_COORDINATES_TYPE, IDC_DUMP_CORE_VALUES});
}

void QVxDumpDocOptionsDlg::GetOptions(QVxDumpDocGraphOptions& graph, QVxDumpDocNodeFilters&,
                                      QVxDumpDocSelectOptions& select) const
{
    graph = m_graph;
    select = m_select;
}
