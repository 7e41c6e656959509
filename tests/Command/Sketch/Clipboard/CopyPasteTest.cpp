// Copy and Paste of what sketches hold: what comes along, where it can go, and when the copy is forgotten.
#include "Bench.h"
#include "Command/Sketch/Clipboard/SketchClipboard.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "QvSrv/Sketch/CloneRequests.h"
#include "QvSrv/Style/FontUtil.h"
#include "QvSrv/Text/TextProperties.h"
#include "VOData/DataUtil.h"
#include "Windows/System/Clipboard.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/LegacyAddIns.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/LineTypeUtil.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/LineProperties.h"
#include "ky/Sketch/SketchUtil.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstring>

namespace {
using testing::HasSubstr;
using Steps = std::vector<std::string>;

// The refusal reads "Paste isn't offered", which doesn't contain this text, so a HasSubstr check
// can't mistake one for the other.
constexpr char kOffered[] = "Paste is offered";

class SketchCopying : public testing::Test
{
protected:
    SketchCopying() { bench.Play({"part", "size 800 600", "sketch \"XY Plane\"", "line 0 0 1 0", "view top"}); }

    ZOxSceneDoc& GetDocument() const { return *bench.GetApplication().GetActiveDocument(); }
    // The index counts planar sketches in feature order, within the document that is active now.
    // Block definitions pass the first cast and are left out by the second, so a block doesn't
    // shift the indexes. An index past the end throws from at().
    TQuRef<KYxPlanarSketch> GetSketch(size_t index) const
    {
        std::vector<TQuRef<KYxPlanarSketch>> sketches;
        for (const TQuRef<KYxFeature>& feature :
             TQuRefCast<KYxPart>(KYxComponent::Of(GetDocument().GetTQuDb()))->GetAllFeatures())
            if (const auto sketch = TQuRefCast<KYxPlanarSketch>(feature);
                sketch && !TQuRefCast<KYxSketchRigidSetDef>(feature))
                sketches.push_back(sketch);
        return sketches.at(index);
    }
    template <class Geometry> static size_t Count(const KYxPlanarSketch& sketch)
    {
        return std::ranges::count_if(sketch.GetGeometries(),
                                     [](const auto& each) { return bool(TQuRefCast<Geometry>(each)); });
    }

    // As the model browser does it.
    void SelectSketch(const TQuRef<KYxPlanarSketch>& sketch) const
    {
        GetDocument().GetPreSelectionSet()->RemoveAll();
        GetDocument().GetPreSelectionSet()->Add(MakeCounted<WUxSketchObjectSelection>(
            sketch, VOxScenePath(VOxDataUtil::GetSceneTagMap().GetScene<WUxSketchNode>(sketch)), PkGePoint3d()));
    }
    void CopyLine() { bench.Play({"edit sketch Sketch1", "click at 0.5 0 0", "key ctrl C"}); }

    Bench bench;
};

TEST_F(SketchCopying, TakesWhatHoldsBetweenTheCopies)
{
    bench.Play({"line 1 0 1 2", "constrain horizontal Line3", "constrain perpendicular Line3 and Line5",
                "dimension distance Line3 at 0.5 -1 1 cm", "edit sketch Sketch1"});
    const TQuRef<KYxPlanarSketch> sketch = GetSketch(0);
    QVxLinePropertiesData heavy;
    heavy.weight = 0.07;
    KYxLineProperties::Set(*sketch->GetGeometries().at(2), heavy);
    bench.Play({"click at 0.2 0 0", "key ctrl C", "move at 4 4 0", "key ctrl V"});
    EXPECT_EQ(Count<KYxLine2>(*sketch), 3u);
    EXPECT_EQ(KYxLineProperties::Get(*sketch->GetGeometries().back()), heavy);
    std::vector<TQuRef<KYxReal>> lengths;
    for (const TQuRef<KYxConstraint2>& constraint : sketch->GetConstraints())
        if (const auto dimension = TQuRefCast<KYxDimensionConstraint2>(constraint))
            lengths.push_back(dimension->GetParameter());
    // Line3 had three constraints: horizontal, perpendicular to Line5 and its length. Copied alone
    // it takes the two that need no other line, so 3 + 2 = 5.
    EXPECT_EQ(sketch->GetConstraints().size(), 5u); // the right angle stays alone
    // These are assertions because the elements are used right after. The copy needs a parameter
    // of its own: if it were shared, the change to 3 cm below would stretch the original as well.
    ASSERT_EQ(lengths.size(), 2u);
    ASSERT_TRUE(lengths[0] != lengths[1]);

    ASSERT_TRUE(lengths[1]->SetEquation(L"3 cm").IsOk());
    ASSERT_TRUE(sketch->GetPart()->Update().IsOk());
    EXPECT_THAT(bench.Print("model"), HasSubstr("line \"Line3\" from 0 0 to 1 0"));
}

TEST_F(SketchCopying, LiesBesideTheOriginalWhenNobodySaysWhere)
{
    const TQuRef<KYxPlanarSketch> sketch = GetSketch(0);
    const auto request = MakeCounted<CloneSketchGeomRequest>(
        sketch, std::vector<TQuRef<KYxNode>>{sketch->GetGeometries().back()}, sketch, 2, CloneSketchRequest::kNoPlace);
    ASSERT_TRUE(GetDocument().ProcessChangeRequest(*request).IsOk());
    EXPECT_THAT(bench.Print("model"), HasSubstr("from 1 -1 to 2 -1"));

    // The pointer isn't moved between the keys, so no new place is given. The first paste is
    // shifted by 0.5 and -0.5, the second by 1 and -1, both measured from the original. A fixed
    // shift would lay the second copy on the first.
    bench.Play({"part", "sketch3d", "line 0 0 0 1 0 0", "view top", "edit sketch \"3D Sketch1\"", "click at 0.5 0 0",
                "key ctrl C", "key ctrl V", "key ctrl V"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("from 0.5 -0.5 0 to 1.5 -0.5 0"));
    EXPECT_THAT(bench.Print("model"), HasSubstr("from 1 -1 0 to 2 -1 0")); // not on the first copy
}

TEST_F(SketchCopying, LeavesTheSpaceSketchesOfAddInsAlone)
{
    constexpr JAxGUID kKind = JAxGUID::FromName("SketchCopying");
    ZOxLegacyAddIns::Register(kKind, L"{0B1A6E4C-5C0D-4D5B-9B7E-3A0C1D2E4F50}");
    bench.Play({"part", "sketch3d", "line 0 0 0 1 0 0", "view top", "edit sketch \"3D Sketch1\"", "click at 0.5 0 0"});
    // The subtype changes only after the line is selected, so up to here everything is as in the
    // test above, where copying works. What is left to cause the refusal is the add-in's kind.
    GetDocument().SetDocSubType(ZOxDocSubType(kKind));
    bench.Play({"key ctrl C"});
    EXPECT_THAT(bench.Print("clipboard"), HasSubstr("isn't offered"));
}

TEST_F(SketchCopying, IsForgottenOnceTheObjectIsAnother)
{
    // Each row holds what happens after copying and the answer expected then. An addition keeps
    // the copy, and so does leaving the sketch and coming back. An undo, a deletion and a
    // dimension that stretches the line from 1 to 3 drop it.
    const std::pair<const char*, Steps> cases[] = {
        {kOffered, {"line 0 5 1 5"}}, // the sketch only gains something
        {kOffered, {"end sketch", "edit sketch Sketch1"}},
        {"Paste isn't offered", {"line 0 5 1 5", "undo"}},
        {"Paste isn't offered", {"click at 0.5 0 0", "key Delete"}},
        {"Paste isn't offered", {"dimension distance Line3 at 0.5 -1 3 cm"}},
    };
    for (const auto& [offer, steps] : cases) {
        CopyLine();
        // This is checked before the steps too, since a copy that never worked would pass the rows
        // that expect a refusal.
        EXPECT_THAT(bench.Print("clipboard"), HasSubstr(kOffered));
        bench.Play(steps);
        EXPECT_THAT(bench.Print("clipboard"), HasSubstr(offer)) << steps.front();
        bench.Play({"end sketch", "part", "sketch \"XY Plane\"", "line 0 0 1 0", "view top"});
    }
    // What another program has put there is not ours.
    CopyLine();
    SetClipboardText(L"text");
    // The third row shows that these steps drop a copy. Here the clipboard already holds other
    // text, and dropping the copy mustn't empty it.
    bench.Play({"line 0 5 1 5", "undo"});
    EXPECT_EQ(GetClipboardText(), L"text");
}

TEST_F(SketchCopying, DoesNotTrustTheClipboard)
{
    CopyLine();
    ASSERT_TRUE(OpenClipboard(nullptr));
    const std::vector<std::byte> data = *GetClipboardData(GetCopiedNodesFormat());
    CloseClipboard();
    // These values go over the first eight bytes, the count of characters. The size of all the
    // data is too many, as those eight bytes are part of it. 1 << 63 is there for the
    // multiplication: times a character size of 2 or 4 bytes it wraps to 0 in 64 bits and would
    // look small enough.
    for (const uint64_t characters : {uint64_t(0), uint64_t(data.size()), ~uint64_t(0), uint64_t(1) << 63}) {
        std::vector<std::byte> broken = data;
        std::memcpy(broken.data(), &characters, sizeof characters);
        OpenClipboard(nullptr);
        SetClipboardData(GetCopiedNodesFormat(), broken);
        CloseClipboard();
        EXPECT_THAT(bench.Print("clipboard"), HasSubstr("isn't offered")) << characters;
    }
    OpenClipboard(nullptr);
    SetClipboardData(GetCopiedNodesFormat(), {data.begin(), data.begin() + 10});
    CloseClipboard();
    EXPECT_THAT(bench.Print("clipboard"), HasSubstr("isn't offered"));
}

TEST_F(SketchCopying, PutsWholeSketchesIntoOthersAndIntoThemselves)
{
    bench.Play({"sketch \"XZ Plane\"", "circle 0 0 1"});
    SelectSketch(GetSketch(0));
    bench.Play({"key ctrl C"});
    EXPECT_THAT(bench.Print("clipboard"), HasSubstr("isn't offered")); // the sketch itself is selected

    SelectSketch(GetSketch(1));
    // Sketch1 is the source, so it is pasted into itself. The lines are taken as they are when
    // pasting, not as they were when copying: the first paste turns 1 line into 2, the second
    // copies both and makes 4.
    bench.Play({"edit sketch Sketch1", "move at 0.5 2 0", "key ctrl V", "key ctrl V"});
    EXPECT_EQ(Count<KYxLine2>(*GetSketch(0)), 4u); // the second time with the first copy
    EXPECT_EQ(Count<KYxLine2>(*GetSketch(1)), 0u);
}

TEST_F(SketchCopying, PutsWholeSketchesOntoPlanesAndFlatFaces)
{
    bench.Play({"box 0 0 0  4 3 2", "cylinder 8 0 0 1 2", "view iso"});
    SelectSketch(GetSketch(0));
    // The point lies on the side of the cylinder, whose axis is at x = 8 and whose radius is 1:
    // 0.70711 is the sine and cosine of 45 degrees.
    bench.Play({"key ctrl C", "click at 8.70711 -0.70711 1"});
    EXPECT_THAT(bench.Print("clipboard"), HasSubstr("isn't offered")); // the face is round

    // The top of the box is at z = 2, and 2 1.5 is its middle. The new plane lies 1 cm above, so
    // the click at z = 3 hits the plane instead. In feature order the two copies follow the source
    // and get the indexes 1 and 2.
    bench.Play({"click at 2 1.5 2", "key ctrl V", "command ID_CG_OFFSET_PLANE", "click at 2 1.5 2", "type 1 cm",
                "key Enter", "click at 2 1.5 3", "key ctrl V"});
    for (const auto& [index, height] : {std::pair(1, 2.0), std::pair(2, 3.0)}) {
        const TQuRef<KYxPlanarSketch> copy = GetSketch(index);
        EXPECT_NEAR(copy->GetPlane().pointOnPlane().z, height, 1e-9);
        EXPECT_EQ(Count<KYxLine2>(*copy), 1u);
    }
}

// What the sketch shows, whatever numbers its document has for that.
std::string Describe(const KYxPlanarSketch& sketch, const ZOxSceneDoc& document)
{
    // Fonts and line types are looked up in the given document, so it has to be the one that owns
    // the sketch: the same number may mean something else in another.
    std::wstring all;
    for (const TQuRef<KYxString>& text : KYxSketchUtil::GetText(sketch)) {
        all += text->GetCurve() ? L"along: " : L"text: ";
        for (const KYxTextPiece& piece : text->GetFormattedText().GetPieces()) {
            const JOxTextStyleTemplate* font = QVxFontUtil::GetStyle(piece.font, &document);
            all += piece.text + (font ? FormatText(L"|%s %g %d|", {font->face, font->height, font->weight}) : L"|");
        }
        for (const KYxHyperlinkParameter& link : text->GetHyperlinkParameters())
            all += link.first + L" at " + link.second;
        all += FormatText(L" %d %g\n", {text->GetLook().horizontal, text->GetPath().offset});
    }
    for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries())
        if (const auto id = KYxLineProperties::Get(*geometry).lineType) {
            KUxLineType type;
            ZExLineTypeUtil::GetLineType(*id, type, &document);
            all += FormatText(L"line: %s %g\n", {type.Name(), type.LineTypePattern().at(0)});
        }
    return ToUtf8(all);
}

TEST_F(SketchCopying, WhatItBringsArrivesAsItWas)
{
    bench.Play({"text Length Width \"10 mm\"", "property Site Bridge", "label 2 2 x"});
    ZOxSceneDoc& document = GetDocument();
    const TQuRef<KYxPlanarSketch> source = GetSketch(0);
    const auto line = TQuRefCast<KYxLine2>(source->GetGeometries().at(2));
    const int font = QVxFontUtil::AddStyle({.face = L"Tahoma", .height = 0.7, .weight = FW_BOLD}, document);

    const TQuRef<KYxString> text = KYxSketchUtil::GetText(*source).at(0);
    text->AddParameter(
        {.scalar = TQuRefCast<KYxScalar>(source->GetFragment()->FindVariable(L"Width")), .name = L"Width"});
    QVxTextParameter property;
    property.kind = QVxTextProperties::CustomModelProperty;
    property.text = L"Site";
    // A brace and a backslash belong to the markup of the format, but as a parameter's value they
    // have to show as plain characters. The value also differs from the part's own Site, so one
    // can tell which is shown.
    property.value = L"Bri{dge\\";
    text->AddTextParameter(property);
    text->AddHyperlinkParameter(L"norm", L"https://a.org");
    text->SetFormattedValue(FormatText(L"a \\F%d;\\V0; \\T0; {\\H0.7x;\\S1/2;} \\L0;", {font}));
    const auto along = KYxString::CreateAlong(line, 0.35);
    along->SetValue(L"road");
    along->SetPath({.offset = 0.2});
    KYxTextLook look;
    look.horizontal = KYxTextLook::Center;
    along->SetLook(look);

    ZExLineTypeUtil::UpdateLineType({L"Fence", L"", {0.4, -0.2}}, &document);
    QVxLinePropertiesData fence;
    fence.lineType = 30000;
    KYxLineProperties::Set(*line, fence);
    const std::string original = Describe(*source, document);
    EXPECT_EQ(original, "text: a |10.00 Bri{dge\\ |Tahoma 0.7 700|1/2|Tahoma 0.7 700| |Tahoma 0.7 700|"
                        "norm|Tahoma 0.7 700||Tahoma 0.7 700|norm at https://a.org 0 0\n"
                        "along: road| 1 0.2\n"
                        "line: Fence 0.4\n");

    // The targets are a second sketch in the same part, a new part, and a new part that already
    // has a font and a line type. The last string there is no step but a mark, which also names
    // the case in a failure.
    for (const Steps& target : {Steps{"sketch \"XY Plane\""}, Steps{"part", "sketch \"XY Plane\""},
                                Steps{"part", "sketch \"XY Plane\"", "numbers of its own"}}) {
        const bool hasNumbers = target.size() > 2;
        // As a number hasNumbers is 0 or 1, so just the mark is cut off.
        bench.Play({target.begin(), target.end() - hasNumbers});
        if (hasNumbers) {
            QVxFontUtil::AddStyle({.face = L"Arial"}, GetDocument());
            ZExLineTypeUtil::UpdateLineType({L"Stitch", L"", {0.1, -0.1}}, &GetDocument());
        }
        // In the same part the source is sketch 0 and the new one 1. In a new part the new one is
        // at 0.
        const TQuRef<KYxPlanarSketch> sketch = GetSketch(target.size() == 1);
        const auto request =
            MakeCounted<CloneSketchToSketchRequest>(source, sketch, PkGePoint2d(CloneSketchRequest::kNoPlace));
        ASSERT_TRUE(GetDocument().ProcessChangeRequest(*request).IsOk());
        EXPECT_EQ(Describe(*sketch, GetDocument()), original) << target.back();
    }
}

TEST_F(SketchCopying, AsksBeforeABlockMeansSomethingElse)
{
    bench.Play({"block Corner  0 0  1 0  1 1", "insert Corner at 6 0"});
    const TQuRef<KYxPlanarSketch> source = GetSketch(0);
    const TQuRef<KYxSketchRigidSetDef> block = KYxSketchUtil::GetSketchBlockDefs(*source).at(0);
    const auto pasteIntoNew = [&](const Steps& answers) {
        bench.Play({"edit sketch Sketch1", "move at 0 0 0"});
        bench.Play(answers);
        bench.Play({"key ctrl V", "end sketch"});
    };
    SelectSketch(source);
    bench.Play({"key ctrl C", "part", "size 800 600", "sketch \"XY Plane\"", "view top"});
    pasteIntoNew({});
    pasteIntoNew({});
    const TQuRef<KYxPlanarSketch> target = GetSketch(0);
    EXPECT_EQ(Count<KYxRigidSetInstance2>(*target), 2u);
    EXPECT_EQ(KYxSketchUtil::GetSketchBlockDefs(*target).size(), 1u); // the block came only once

    // The extra point makes the source's Corner differ from the one the target already has.
    // Pasting now asks: Cancel leaves the 2 instances, OK adds the third.
    block->NewPoint({9, 9});
    pasteIntoNew({"answer Cancel"});
    EXPECT_EQ(Count<KYxRigidSetInstance2>(*target), 2u);
    pasteIntoNew({"answer OK"});
    EXPECT_EQ(Count<KYxRigidSetInstance2>(*target), 3u);
}
} // namespace
