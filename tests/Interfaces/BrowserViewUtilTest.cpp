#include "ZOUI/Browser/BrowserViewUtil.h"
#include "Bench.h"
#include "JAx/Util.h"
#include "QE/DocManager.h"
#include "QvQeObjects/ModelStateEntry.h"
#include "QvSrv/Document/LODUtil.h"
#include "QvSrv/Document/ModelStateUtil.h"
#include "Util/BrowserFolderUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Browser/BrowserView.h"

namespace {
using enum ZOxBrowserView::EEditScope;

class EditScopeButtons : public testing::Test
{
protected:
    EditScopeButtons() { bench.Play({"part", "model state Long", "model state Short"}); }

    ZOxSceneDoc& Document() const { return *bench.GetApplication().GetActiveDocument(); }
    QOxBrowserViewUtil& Util() const
    {
        return *TQu::InterfaceSet(Document().GetTQuDb()).Find<QOxBrowserViewUtil>(JAxGuidForQOxBrowserViewUtil);
    }
    QExAbsPath Folder() const { return QVxModelStateUtil::FindModelStateFolderEntryPath(&Document()); }
    KYxDeselTable& Table() const { return *QVxPartDeselUtil::FindDeselTable(&Document()); }

    // The folder's, then those of the primary state and the others.
    std::vector<uint32_t> Shown() const
    {
        EXPECT_TRUE(Util().UpdateEditScopeButtons(&Document()));
        const ZOxBrowserView& view = *QVxBrowserFolderUtil::GetBrowserView(&Document());
        std::vector<uint32_t> scopes{view.GetNodeEditScope(Folder().Entry())};
        for (const TQuRef<QExEntry>& entry : Folder().Entry()->GetChildren())
            scopes.push_back(view.GetNodeEditScope(entry));
        return scopes;
    }

    Bench bench{testing::TempDir()};
};
using Scopes = std::vector<uint32_t>;
} // namespace

TEST_F(EditScopeButtons, FollowTheScope)
{
    EXPECT_FALSE(Util().UpdateEditScopeButtons(&Document())) << "there is no browser yet";
    bench.Play({"browse Model States"});
    EXPECT_EQ(Shown(), (Scopes{ChangesActiveState, StateIsActive, StateStays, StateStays}));
    Table().SetEditScope(YAZxScopeEdit::AllStates);
    EXPECT_EQ(Shown(), (Scopes{ChangesAllStates, StateIsActive, StateChanges, StateChanges}));
    const uint32_t shortId = ZOxModelState::Find(Document(), L"Short")->GetRepID();
    Table().SetEditScope(YAZxScopeEdit::SomeStates, {shortId});
    EXPECT_EQ(Shown(), (Scopes{ChangesSomeStates, StateIsActive, StateStays, StateChanges}));
    bench.Play({"browse double Short"});
    EXPECT_EQ(Shown(), (Scopes{ChangesSomeStates, StateStays, StateStays, StateIsActive}));

    const TQuRef<QExEntry> first = Folder().Entry()->GetChildren()[1];
    const auto nested = TQuNew<QVxModelStateEntry>(Document().GetTQuDb().TransientSegment(), L"Below", shortId);
    first->AddChild(nested);
    Shown();
    EXPECT_EQ(QVxBrowserFolderUtil::GetBrowserView(&Document())->GetNodeEditScope(nested), StateChanges);
}

TEST_F(EditScopeButtons, GoWhenTheStatesCannotBeChosen)
{
    bench.Play({"browse Model States"});
    JAxUtil::SetIsZedadaroRO(true);
    EXPECT_EQ(Shown(), (Scopes{NoEditScope, NoEditScope, NoEditScope, NoEditScope}));
    JAxUtil::SetIsZedadaroRO(false);
    Table().SetStatus(0);
    EXPECT_EQ(Shown(), (Scopes{NoEditScope, NoEditScope, NoEditScope, NoEditScope}));
    Table().SetStatus(KYxDeselTable::kIsEditable);
    EXPECT_EQ(Shown().front(), ChangesActiveState);
    bench.Play({"undo", "undo"});
    EXPECT_FALSE(QVxPartDeselUtil::FindDeselTable(&Document()));
    EXPECT_EQ(Shown(), (Scopes{NoEditScope, NoEditScope})) << "only one state is left";
}
