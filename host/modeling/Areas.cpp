/*
 * Keeps the lists that static objects elsewhere fill from their constructors, and runs them later
 * on a document or a view. Constructing a CommandArea, ViewArea, CommonListener or PickKind stores
 * a function pointer and nothing more. The pointers are called when SetUpAll, AddAll, MakeItem or
 * ServeDefaults walks its list, so what registers after a walk is missing from the document or
 * view already served.
 */
#include "Areas.h"

#include "Command/Select/SelectCmd.h"
#include "Command/Select/SelectCmdEditSelectorState.h"
#include "KU/Document.h"
#include "QvSrv/Selection/Assembly/ComponentFilter.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

#include <map>

namespace {
std::vector<ViewArea::SetUp>& ViewAreas()
{
    // Created on first use, so a static object of another file can register before the statics of
    // this file exist.
    static std::vector<ViewArea::SetUp> areas;
    return areas;
}

std::multimap<CommonListener::ERank, CommonListener::Make>& CommonListeners()
{
    // Sorted by rank; listeners of equal rank stay in the order in which they registered.
    static std::multimap<CommonListener::ERank, CommonListener::Make> listeners;
    return listeners;
}

std::vector<CommandArea::SetUp>& CommandAreas()
{
    static std::vector<CommandArea::SetUp> areas;
    return areas;
}

struct Kind
{
    std::wstring name;
    PickKind::Make make;
    PickKind::EPickedBy pickedBy;
};

std::vector<Kind>& PickKinds()
{
    static std::vector<Kind> kinds;
    return kinds;
}
} // namespace

CommandArea::CommandArea(SetUp setUp)
{
    CommandAreas().push_back(setUp);
}

void CommandArea::SetUpAll(ZOxSceneDoc* document)
{
    // Static objects of different files are constructed in no fixed order, so no set-up may count
    // on another having run.
    for (const SetUp setUp : CommandAreas())
        setUp(document);
}

ViewArea::ViewArea(SetUp setUp)
{
    ViewAreas().push_back(setUp);
}

void ViewArea::SetUpAll(VOxSceneView* view)
{
    for (const SetUp setUp : ViewAreas())
        setUp(view);
}

CommonListener::CommonListener(ERank rank, Make make)
{
    CommonListeners().emplace(rank, make);
}

void CommonListener::AddAll(ZOxSceneDoc* document)
{
    for (const auto& [rank, make] : CommonListeners())
        if (auto listener = make(document))
            document->UI()->AddCommonListener(std::move(listener), rank == Navigation);
}

PickKind::PickKind(const wchar_t* name, Make make, EPickedBy pickedBy)
{
    PickKinds().push_back({name, make, pickedBy});
}

SmartPtr<ZOxFilterItem> PickKind::MakeItem(const std::wstring& name)
{
    // If two kinds share a name, the one registered first is made.
    for (const Kind& kind : PickKinds())
        if (kind.name == name)
            return kind.make();
    return nullptr;
}

void PickKind::ServeDefaults(QVxSelectCmd& command, ZOxSceneDoc& document)
{
    ZOxSelectionFilter& filter = *command.GetSelectionFilter();
    filter.Clear();
    for (const Kind& kind : PickKinds())
        if (kind.pickedBy == All)
            filter.Add(kind.make());
    if (document.GetDocumentType() == QOxDocument::AssemblyDocument)
        filter.Add(MakeCounted<WOxComponentFilter>(&document));
    command.GetSelectCmdState()->SetSelectorState(
        new QVxSelectCmdEditSelectorState(document.GetPreSelectionSet(), &filter, QVxSelectorState::StaticCmd));
}
