// How texts of annotations are previewed and edited, as commands of other modules use it.
#include "Command/Text/EditUIUtil.h"
#include "LoadedLibrary.h"
#include "QvSrv/Style/FontUtil.h"
#include "Scene/Annotation/LeaderSymUtil.h"
#include "Scene/Annotation/PreviewTxn.h"
#include "Workbench.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/Part/Part.h"
#include "ky/Text/Notes.h"
#include "tqu/RepDocument.h"
#include "tqu/TxnMgr.h"

#include <gtest/gtest.h>

namespace {
class AnnotationText : public Workbench
{
protected:
    int AddFont(const wchar_t* face) { return QVxFontUtil::AddStyle({.face = face}, *part); }

    LoadedLibrary library;
    const TQuRef<KYxPart> model = KYxPart::Create(part->GetTQuDb());
    const TQuRef<KYxString> text = KYxNotes::Need(*model, L"Text");
};

TEST_F(AnnotationText, FindsItsFontsAgainWhenTheyHaveOtherNumbers)
{
    const int one = AddFont(L"One"), two = AddFont(L"Two"), three = AddFont(L"Three");
    const auto codes = [](int first, int second) {
        return L"\\F" + std::to_wstring(first) + L";a\\F" + std::to_wstring(second) + L";b";
    };
    text->SetFormattedText({.value = codes(one, two), .defaultFont = one});
    QVx3daEditUIUtil::Fonts backup;
    QVx3daEditUIUtil::BackupJOxTextStyle(backup, part, text);
    EXPECT_EQ(backup.size(), 2u);

    // Each number now means the next font, and the last one is gone.
    VOxTextStyleManager& fonts = *QVxFontUtil::GetTextStyleManager(part);
    fonts.Set(one, {.face = L"Other"});
    fonts.Set(two, {.face = L"One"});
    fonts.Set(three, {.face = L"Two"});
    QVx3daEditUIUtil::FixFontIds(part, backup, text);
    EXPECT_EQ(text->GetOriginalValue(), codes(two, three));
    EXPECT_EQ(text->GetDefaultFont(), two);

    fonts.Set(three, {.face = L"Other too"});
    QVx3daEditUIUtil::FixFontIds(part, {{three, {.face = L"Two"}}}, text);
    EXPECT_EQ(text->GetOriginalValue(), codes(two, fonts.Exists({.face = L"Two"}))) << "it came back";
}

TEST_F(AnnotationText, PreviewOfADragGoesBackStepByStep)
{
    text->SetValue(L"0");
    const size_t steps = TQuTxnMgr::GetDoneTxns().size();
    {
        const auto preview = MakeCounted<QVx3daPreviewTxn>(*part);
        text->SetValue(L"1");
        preview->CheckpointTxn();
        text->SetValue(L"2");
        preview->CheckpointTxn();
        text->SetValue(L"3");
        for (const wchar_t* value : {L"2", L"1", L"1"}) {
            preview->AbortLastCheckpoint();
            EXPECT_EQ(text->GetValue(), value);
        }
    }
    EXPECT_EQ(text->GetValue(), L"0");
    EXPECT_EQ(TQuTxnMgr::GetDoneTxns().size(), steps);
}

TEST_F(AnnotationText, PreviewThatSomebodyElseHasTakenBackLeavesHisWorkAlone)
{
    text->SetValue(L"0");
    auto preview = MakeCounted<QVx3daPreviewTxn>(*part);
    TQuTxnMgr::AbortTxns(TQuTxnMgr::GetCurrentTxn()->GetId());
    uint32_t his = kNoTxn;
    TQuTxnMgr::StartTxn(&part->GetTQuDb(), L"His", his);
    text->SetValue(L"1");
    preview = nullptr;
    EXPECT_TRUE(TQuTxnMgr::CommitTxn(his).IsOk());
    EXPECT_EQ(text->GetValue(), L"1");
    EXPECT_TRUE(TQuTxnMgr::UndoTxn(his).IsOk());
    EXPECT_EQ(text->GetValue(), L"0");
}

TEST_F(AnnotationText, TakesValuesFromEachComponentOnce)
{
    ZOxSceneDoc* const documents[] = {app.NewDocument(QOxDocument::AssemblyDocument),
                                      app.NewDocument(QOxDocument::AssemblyDocument)};
    const TQuRef<KYxAssembly> outer = KYxAssembly::Create(documents[0]->GetTQuDb()),
                              inner = KYxAssembly::Create(documents[1]->GetTQuDb());
    inner->NewInstance(L"Bolt", {})->Resolve(model, nullptr);
    outer->NewInstance(L"Left", {})->Resolve(inner, nullptr);
    outer->NewInstance(L"Right", {})->Resolve(inner, nullptr);
    outer->NewInstance(L"Loose bolt", {})->Resolve(model, nullptr);
    outer->NewInstance(L"Lost", {});
    QVx3daEditUIUtil::Components components;
    QVx3daEditUIUtil::GetComponentList(documents[0]->GetYAZxRep(), components);
    std::vector<const ZOxSceneDoc*> found;
    for (const auto& [component, type] : components)
        found.push_back(component->SceneDoc());
    EXPECT_EQ(found, (std::vector<const ZOxSceneDoc*>{documents[0], documents[1], part}));
}

TEST_F(AnnotationText, EachKindOfSymbolHasItsOwnLeaders)
{
    using Type = QVx3daLeaderSymUtil::ESymbolType;
    constexpr Type kWeld{1}, kTextures{6}, kTexture{2};
    QVx3daLeaderSymUtil::WriteLeaderSingleSegment(true, kWeld);
    QVx3daLeaderSymUtil::WriteLeaderSingleSegment(true, kTexture);
    EXPECT_FALSE(QVx3daLeaderSymUtil::ReadLeaderSingleSegment(kTextures)) << "only one of them";
    QVx3daLeaderSymUtil::WriteLeaderSingleSegment(false, kTextures);
    EXPECT_FALSE(QVx3daLeaderSymUtil::ReadLeaderSingleSegment(kTexture));
    EXPECT_TRUE(QVx3daLeaderSymUtil::ReadLeaderSingleSegment(kWeld));
}
} // namespace
