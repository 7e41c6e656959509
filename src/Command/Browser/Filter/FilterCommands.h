// The commands that leave groups of entries out of the model browser, or show them again, and the one that adds
// dimensions to its names. Each has a tick while that holds.
#pragma once

#include "Command/Browser/Filter/Resources.h"
#include "QvSrv/Browser/FilterRequest.h"
#include "ZOUI/Command/CommandGroup.h"
#include "ZOUI/Command/DocCmd.h"

// Commands that differ in little more than a command id and a filter type share this base, which
// keeps the type and acts on it. QVxBrowserFilterCmdOf fixes both values at compile time and
// builds the message map, so a further filter takes just an alias. The weld bead command that also
// extends a context menu has a map of its own, and the one for part features doesn't use this
// base.
class QVxBrowserFilterCmd : public ZOxDocCmd
{
public:
    using Type = QVxBrowserFilterRequest::EFilterType;

    void OnActivate() override;
    void OnUpdateFilter(CCmdUI* ui);

protected:
    QVxBrowserFilterCmd(ZOxSceneDoc* document, Type type) : ZOxDocCmd(document, false), m_type(type) {}

private:
    Type m_type;
};

template <UINT id, QVxBrowserFilterCmd::Type type> class QVxBrowserFilterCmdOf : public QVxBrowserFilterCmd
{
public:
    explicit QVxBrowserFilterCmdOf(ZOxSceneDoc* document) : QVxBrowserFilterCmd(document, type) {}

    const AFX_MSGMAP* GetMessageMap() const override
    {
        using ThisClass = QVxBrowserFilterCmdOf;
        // MFC's BEGIN_MESSAGE_MAP would otherwise define ThisClass for the entry macros. They
        // bring their own commas, so none stands between them. Being static in a template, the
        // array exists once for each pair of id and type.
        static const AFX_MSGMAP_ENTRY entries[] = {ON_COMMAND(id, OnCommand) ON_UPDATE_COMMAND_UI(id, OnUpdateFilter)};
        // Linked to the map of the base, where messages not listed here are looked up.
        static const AFX_MSGMAP map{&QVxBrowserFilterCmd::GetThisMessageMap, entries, std::size(entries)};
        return &map;
    }
};

using QVxBrowserWarningFilterCmd = QVxBrowserFilterCmdOf<ID_FILTER_WARNINGS, QVxBrowserFilterRequest::Warnings>;
using QVxBrowserNoteFilterCmd = QVxBrowserFilterCmdOf<ID_FILTER_NOTES, QVxBrowserFilterRequest::Notes>;
using QVxBrowserWorkFeaturesFilterCmd =
    QVxBrowserFilterCmdOf<ID_FILTER_WORK_FEATURES, QVxBrowserFilterRequest::WorkFeatures>;
using QVxBrowserDocumentFilterCmd = QVxBrowserFilterCmdOf<ID_FILTER_DOCUMENTS, QVxBrowserFilterRequest::Documents>;
using QVxBrowserUCSFilterCmd =
    QVxBrowserFilterCmdOf<ID_FILTER_COORDINATE_SYSTEMS, QVxBrowserFilterRequest::CoordinateSystems>;
using QVxBrowserWeldBeadsShowConsumedFilterCmd =
    QVxBrowserFilterCmdOf<ID_FILTER_CONSUMED_WELD_BEADS, QVxBrowserFilterRequest::ConsumedWeldBeads>;
using QVxBrowserWeldBeadsShowUnconsumedFilterCmd =
    QVxBrowserFilterCmdOf<ID_FILTER_UNCONSUMED_WELD_BEADS, QVxBrowserFilterRequest::UnconsumedWeldBeads>;
using QVxBrowserExtendedNamesFilterCmd =
    QVxBrowserFilterCmdOf<ID_EXTENDED_NAMES, QVxBrowserFilterRequest::ExtendedNames>;

// Offers all three choices in the context menu of a bead.
class QVxBrowserWeldBeadsShowAllFilterCmd : public QVxBrowserFilterCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxBrowserWeldBeadsShowAllFilterCmd(ZOxSceneDoc* document)
        : QVxBrowserFilterCmd(document, QVxBrowserFilterRequest::AllWeldBeads)
    {
    }

    int OnExtendContextMenu(void* data);
};

// Transcripts don't tell of this one.
class QVxBrowserPartVolumeFeatureFilterCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    // Derived from ZOxDocCmd directly, so it has no filter type and needs its own OnActivate and
    // OnUpdateFilter.
    explicit QVxBrowserPartVolumeFeatureFilterCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override;
    void OnUpdateFilter(CCmdUI* ui);
};

// All of them.
class QVxBrowserFilterCommandGroup : public ZOxDocCommandGroup
{
public:
    explicit QVxBrowserFilterCommandGroup(ZOxSceneDoc* document);
};
