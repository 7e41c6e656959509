// What the user chooses for the dump of a document: which part of its dependency graph is drawn, and what of the
// selected objects is seen in the view. The dump dialog owns the records and keeps them in the registry.
#pragma once

#include "Control/Common/DialogFields.h"
#include "WJ/Dialog.h"
#include "Windows/System/Registry.h"

struct QVxDumpDocGraphOptions
{
    int32_t PredecessorDepth = 2; // how far what is needed for a node is drawn with it
    int32_t SuccessorDepth = 2;
    bool UseGrouping = true;
    bool UseShading = true;
    bool HighlightNewlyAddedNodesAndConnections = true;
    bool RemoveExtraneousInformationFromNodes = true;
    bool HideNodesWithNoVisibleConnections = false;
    bool ExpandNodesOnlyInTheDirectionOfTraversal = false;
    bool DoNotExpandNodesAcrossSubFragments = false;

    // Reads or writes all values; one that the key lacks stays as it is.
    bool OnRegistryEvent(HKEY key, bool read);
};

// A node is drawn when its health is shown, and one of its states.
struct QVxDumpDocNodeFilters
{
    bool ShowHealthyNodes = true;
    bool ShowComatoseNodes = true;
    bool ShowSickNodes = true;
    bool ShowDeadNodes = true;
    bool ShowConsistentNodes = true;
    bool ShowEditedNodes = true;
    bool ShowBehindNodes = true;
    bool ShowSuppressedNodes = true;
    bool ShowNotConsistentNodes = true;
    bool ShowNotEditedNodes = true;
    bool ShowNotBehindNodes = true;
    bool ShowNotSuppressedNodes = true;

    bool OnRegistryEvent(HKEY key, bool read);
};

struct QVxDumpDocSelectOptions
{
    enum ECoordinates : int32_t
    {
        Local,
        Global,
        Sketch, // only for what lies in one
    };

    bool DrawSelection = false;
    bool DrawCoordinates = false;
    bool IncludeCoreValues = false; // behind those in the units of the document
    int32_t SelectionType = 0;      // native or custom
    int32_t CoordinatesType = Local;
    int32_t SketchCoordinatesType = Sketch;

    bool OnRegistryEvent(HKEY key, bool read);
};

class QVxDumpDocOptionsDlg : public QVxDialogWithFields<QVxDialog>
{
public:
    // The filters are kept as they are.
    QVxDumpDocOptionsDlg(const QVxDumpDocGraphOptions& graph, const QVxDumpDocNodeFilters& filters,
                         const QVxDumpDocSelectOptions& select, CWnd* parent);

    // What the user has chosen, after OK.
    void GetOptions(QVxDumpDocGraphOptions& graph, QVxDumpDocNodeFilters& filters,
                    QVxDumpDocSelectOptions& select) const;

private:
    QVxDumpDocGraphOptions m_graph;
    QVxDumpDocSelectOptions m_select;
};
