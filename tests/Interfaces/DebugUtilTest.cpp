// What the dumps of other modules learn about a document.
#include "Interfaces/DebugUtil.h"
#include "Bench.h"
#include "Command/Parameters/EquationParamDlg.h"
#include "KU/SelectionSet.h"
#include "QE/DocManager.h"
#include "QvSrv/Selection/NamedObjects.h"
#include "VO/SceneView.h"
#include "VOData/Selection.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/SceneDocDump.h"
#include "ky/Component/MassProperties.h"
#include "ky/Part/Part.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pair;

namespace {
using Objects = QOxDebugUtil::Objects;

Objects ChildrenOf(const TQuDumpRef& object)
{
    std::wstring label;
    return object->Dump_Children(IDumpObj::Children, label);
}

std::vector<std::string> NamesOf(const Objects& objects)
{
    std::vector<std::string> names;
    for (const TQuDumpRef& each : objects)
        names.push_back(ToUtf8(each->Dump_Name().front()));
    return names;
}

std::map<std::string, std::string> AttributesOf(const TQuDumpRef& object)
{
    TQuDumpAttrs attributes;
    object->Dump_Attributes(attributes);
    std::map<std::string, std::string> texts;
    for (const auto& [name, value] : attributes)
        texts[ToUtf8(name)] = ToUtf8(value);
    return texts;
}

class DebugUtil : public testing::Test
{
protected:
    void SetUp() override { bench.Play({"part", "box 0 0 0  4 3 2", "view iso"}); }

    ZOxSceneDoc& GetDocument() const { return *bench.GetApplication().GetActiveDocument(); }
    QOxDebugUtil& GetUtil() const
    {
        auto* const util = TQu::InterfaceSet(GetDocument().GetTQuDb()).Find<QOxDebugUtil>(JAxGuidForQOxDebugUtil);
        if (!util)
            throw std::runtime_error("the document has no such interface");
        return *util;
    }

    Bench bench;
};

TEST_F(DebugUtil, ShowsViewsCommandsAndBrowsers)
{
    bench.Play({"command ID_CG_OFFSET_PLANE"});
    Objects parts;
    GetUtil().DumpChildrenForZOxSceneDoc(&GetDocument(), parts);
    ASSERT_THAT(NamesOf(parts), ElementsAre("[Views]", "[Commands]", "[BrowserPanes]"));
    EXPECT_THAT(NamesOf(ChildrenOf(parts[0])), ElementsAre("VOxSceneView"));
    const Objects commands = ChildrenOf(parts[1]);
    ASSERT_EQ(commands.size(), 2u);
    EXPECT_THAT(NamesOf(commands), Contains("CommandStates"));
    EXPECT_EQ(AttributesOf(commands[0]).size(), 2u) << "the default command and the one that runs";
    EXPECT_EQ(AttributesOf(commands[1]).at("Suspended"), "false");

    const Objects panes = ChildrenOf(parts[2]);
    ASSERT_EQ(panes.size(), 1u);
    EXPECT_EQ(AttributesOf(panes[0]).at("Hidden"), "true");
    bench.Play({"key Esc", "browse Box1"});
    EXPECT_EQ(AttributesOf(panes[0]).at("Hidden"), "false");
    EXPECT_EQ(ChildrenOf(panes[0]).size(), 1u);

    bench.Play({"command ID_PARAMETERS"});
    parts.clear();
    GetUtil().DumpChildrenForZOxSceneDoc(&GetDocument(), parts);
    EXPECT_THAT(NamesOf(ChildrenOf(parts[1])), Contains("EquationParamDlg"));
    bench.Play({"key Esc", "close"});
    EXPECT_THAT(ChildrenOf(panes[0]), IsEmpty()) << "what the document had is gone";
}

TEST_F(DebugUtil, FindsNodesByTheirIds)
{
    const TQuRef<KYxComponent> part = KYxComponent::Of(GetDocument().GetTQuDb());
    const TQuRef<KYxFeature> box = part->GetAllFeatures().front();
    const QOxDebugUtil& util = GetUtil();
    EXPECT_EQ(util.GetNodeId(box), box->GetNodeId());
    EXPECT_EQ(util.GetNodeId(GetDocument().GetDump()), 0u);
    for (const TQuDumpRef& ofDocument : {TQuDumpRef(GetDocument().GetDump()), TQuDumpRef(part)}) {
        EXPECT_EQ(util.GetNodeById(ofDocument, box->GetNodeId()), TQuDumpRef(box));
        EXPECT_FALSE(util.GetNodeById(ofDocument, 4711));
    }
    EXPECT_FALSE(util.GetNodeById({}, box->GetNodeId()));
}

TEST_F(DebugUtil, LeadsFromASelectionToItsEntries)
{
    bench.Play({"save part.qpk", "assembly", "place part.qpk 0 0 0 A", "browse A"});
    const SmartPtr<ZOxSelection> selected = GetDocument().GetPreSelectionSet()->GetFirst();
    ASSERT_TRUE(selected);
    const auto* const path = dynamic_cast<const VOxScenePath*>(selected->GetHierPath(typeid(VOxScenePath)));
    ASSERT_TRUE(path);
    Objects ofSelection, ofScene;
    GetUtil().GetBrowserPathOf(selected.get(), ofSelection);
    GetUtil().GetBrowserPathOf(*path, ofScene);
    for (const Objects& entries : {ofSelection, ofScene}) {
        ASSERT_FALSE(entries.empty());
        EXPECT_EQ(entries.front(), TQuDumpRef(QExDocManager::Of(GetDocument().GetTQuDb())->GetRoot()));
        EXPECT_EQ(entries.back().As<QExEntry>()->GetLabel(), L"A");
    }

    Objects none;
    GetUtil().GetBrowserPathOf(VOxScenePath(), none);
    GetUtil().GetBrowserPathOf(nullptr, none);
    EXPECT_THAT(none, IsEmpty());
}

TEST_F(DebugUtil, FindsWhatAPathedObjectNames)
{
    const QOxDebugUtil& util = GetUtil();
    const TQuRef<KYxFeature> box = KYxComponent::Of(GetDocument().GetTQuDb())->GetAllFeatures().front();
    const TQuRef<QExEntry> root = QExDocManager::Of(GetDocument().GetTQuDb())->GetRoot();
    const std::pair<SmartPtr<KUxObject>, TQuDumpRef> cases[] = {
        {MakeCounted<KYxKUxObject>(box, 0), box},
        {MakeCounted<KUxIDedObject>(box, 0), box},
        {MakeCounted<KUxVMetaObject>(box, 0), box},
        {MakeCounted<QExKUxObject>(QExAbsPath({root}), 0), root},
        {nullptr, {}},
    };
    for (const auto& [named, found] : cases)
        EXPECT_EQ(util.GetDumpObjForPathedObj({{}, named}), found);
}

TEST_F(DebugUtil, TellsOnlyMassesThatAreKnown)
{
    const TQuRef<KYxComponent> part = KYxComponent::Of(GetDocument().GetTQuDb());
    const auto dump = [&] { return GetUtil().DumpChildrenForMassProperties(part); };
    EXPECT_EQ(AttributesOf(dump()).at("MP_Initialized"), "false");
    EXPECT_EQ(ChildrenOf(dump()).size(), 1u);

    VYxMassPropState state;
    auto* const massProp = TQu::InterfaceSet(part).Find<QOxMassProp>(JAxGuidForQOxMassProp);
    EXPECT_FALSE(massProp->Compute({}, state).IsError());
    EXPECT_EQ(AttributesOf(dump()).at("MP_Volume"), "true");
    const Objects properties = ChildrenOf(dump());
    ASSERT_EQ(properties.size(), 5u);
    EXPECT_THAT(AttributesOf(properties[0]), Contains(Pair("Value", "31")));
    EXPECT_THAT(AttributesOf(properties[3]), Contains(Pair("Value", HasSubstr("24000"))));

    bench.Play({"box 5 0 0  6 1 1"});
    EXPECT_EQ(AttributesOf(dump()).at("MP_Initialized"), "false") << "the part is another one now";
}

TEST_F(DebugUtil, TellsWhyADocumentIsToBeSaved)
{
    std::vector<std::pair<std::wstring, bool>> reasons;
    const auto id = uint32_t(GetDocument().GetSerial());
    GetUtil().GetDbSaveReasons(id, reasons);
    ASSERT_EQ(reasons.size(), 1u);
    EXPECT_TRUE(reasons[0].second);
    bench.Play({"save part.qpk"});
    GetUtil().GetDbSaveReasons(id, reasons);
    EXPECT_THAT(reasons, IsEmpty());
}

TEST_F(DebugUtil, NamesValuesOfEnumerations)
{
    const JAxGUID type = JAxGUID::FromName("QOxDocument::EType");
    EXPECT_EQ(GetUtil().GetEnumMemberName(type, 2), L"AssemblyDocument");
    EXPECT_EQ(GetUtil().GetEnumMemberName(type, 3), L"");
    EXPECT_EQ(GetUtil().GetEnumMemberName({}, 2), L"");
}
} // namespace
