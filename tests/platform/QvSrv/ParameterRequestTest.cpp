/*
 * Checks the requests that create, edit, group and delete parameters by running them on a live
 * document and comparing the outcome as text. The fixture records a transcript from the moment its
 * part exists, and its helpers turn a name into a request, process it and hand back the result's
 * id, where 0 is success. Describe flattens the parameters of a document into one string, so the
 * states before and after an edit, a refusal, an undo, a replay or a reopening compare with a
 * single equality. Values are in centimetres whatever unit an equation is written in, so 40 mm
 * reads as 4.
 */
#include "KU/Document.h"
#include "QvSrv/Parameters/GroupRequests.h"
#include "QvSrv/Parameters/ParameterRequests.h"
#include "QvSrv/Parameters/Resources.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/App.h"
#include "ZOSrv/CompositeRequest.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ky/Part/Part.h"

#include <filesystem>

namespace {

class ParameterRequest : public testing::Test
{
protected:
    // Recording starts after the part is made, so the transcript doesn't hold the part. A test
    // that replays it must first create a part in the new document.
    ParameterRequest()
    {
        KYxPart::Create(document->GetTQuDb());
        EXPECT_TRUE(KAxUtil::GetTranscriptMgr()->Record(transcript).IsOk());
    }
    // The recording ends before its file is removed. Tests that replay have already stopped it, so
    // Stop can run twice. Removing a file that was never saved is no error for
    // std::filesystem::remove.
    ~ParameterRequest() override
    {
        KAxUtil::GetTranscriptMgr()->Stop();
        std::filesystem::remove(transcript);
        std::filesystem::remove(file);
    }

    // Looks the name up anew on each call, so after a rename only the new name leads to the
    // parameter.
    static TQuRef<KYxScalar> Find(const ZOxSceneDoc& in, const wchar_t* name)
    {
        return KYxDesignUnit::Of(in.GetTQuDb())->GetFragment()->FindVariable(name);
    }
    TQuRef<KYxReal> Real(const wchar_t* name) const { return TQuRefCast<KYxReal>(Find(*document, name)); }

    // Returns the message id instead of expecting success, so that tests can check refusals too.
    uint32_t Add(const ParamData& data) const
    {
        QVxCreateParamEqnReq request(data);
        return document->ProcessChangeRequest(request).GetId();
    }
    void AddLength(const wchar_t* name, const wchar_t* equation) const
    {
        EXPECT_EQ(Add(ParamData(name, L"mm", equation)), 0u) << ToUtf8(name);
    }
    // What the data leaves out stays as it is: with only an equation given, the parameter keeps
    // its name and unit.
    uint32_t Edit(const wchar_t* name, const ParamData& data) const
    {
        QVxEditParamEqnReq request(Find(*document, name), data);
        return document->ProcessChangeRequest(request).GetId();
    }
    // Deletion goes through the same request class as an edit, with no data and the delete switch
    // set before processing.
    uint32_t Delete(const wchar_t* name) const
    {
        QVxEditParamEqnReq request(Find(*document, name));
        request.DeleteParameter();
        return document->ProcessChangeRequest(request).GetId();
    }
    // The group is given by its internal name, not the one displayed, so this works unchanged
    // after a group is renamed.
    void Group(const wchar_t* name, const wchar_t* group) const
    {
        QVxEditParamEqnReq request(Find(*document, name));
        request.AddToCustomFolder(group);
        EXPECT_TRUE(document->ProcessChangeRequest(request).IsOk());
    }

    // All that the user sees of the parameters, in one line each.
    static std::string Describe(const ZOxSceneDoc& in)
    {
        std::string text;
        for (const auto& [id, each] : KYxDesignUnit::Of(in.GetTQuDb())->GetFragment()->GetVariables()) {
            // An entry can hold an empty reference, which must be passed over before its name is
            // read.
            if (!each)
                continue;
            text += ToUtf8(each->GetName()) + " = ";
            // The casts double as tests of the kind, as they yield something false for another
            // kind. std::to_string writes six decimals, so a smaller difference between two values
            // doesn't show in the text.
            if (const auto real = TQuRefCast<KYxReal>(each))
                text += ToUtf8(real->GetEquation()) + " (" + std::to_string(real->GetValue()) + ")";
            else if (const auto string = TQuRefCast<KYxSimpleString>(each))
                text += ToUtf8(string->GetValue());
            else if (const auto boolean = TQuRefCast<KYxBool>(each))
                text += boolean->GetValue() ? "true" : "false";
            // One side has to be a std::string, because two string literals can't be joined with a
            // plus.
            text +=
                (each->IsKeyParameter() ? " key" : "") + std::string(each->IsExportedParameter() ? " exported" : "");
            for (const std::wstring& value : each->GetValueList())
                text += " | " + ToUtf8(value);
            text += each->GetComment().empty() ? "\n" : " // " + ToUtf8(each->GetComment()) + "\n";
        }
        return text;
    }

    // The process id keeps test runs going on at the same time out of each other's files. This
    // member must stay above transcript, whose name is built from it.
    const std::filesystem::path file =
        std::filesystem::temp_directory_path() / ("parameters" + std::to_string(getpid()) + ".qpk");
    const std::filesystem::path transcript = file.string() + ".transcript";
    // Declared before document, which it creates, and still alive while the destructor's body
    // stops the recording.
    ZOxApp app{L"Test"};
    ZOxSceneDoc* document = app.NewDocument(QOxDocument::PartDocument);
};

TEST_F(ParameterRequest, MakesAndChangesAllKinds)
{
    AddLength(L"Width", L"40 mm");
    AddLength(L"Half", L"Width / 2");
    ParamData text(L"Colour", {}, {}, L"of the lid");
    text.SetStringValue(L"light \"red\"");
    text.SetKeyParameter(true);
    EXPECT_EQ(Add(text), 0u);
    ParamData boolean(L"HasLid");
    boolean.SetBooleanValue(true);
    EXPECT_EQ(Add(boolean), 0u);
    const std::string before = Describe(*document);
    // 40 mm is 4 cm, and Half is 4 / 2 = 2.
    EXPECT_EQ(before, "Width = 40 mm (4.000000)\nHalf = Width / 2 (2.000000)\n"
                      "Colour = light \"red\" key // of the lid\nHasLid = true\n");

    ParamData wider(L"Breadth", {}, L"50 mm", L"");
    // The second entry contains a semicolon and must still come back as one value, not two.
    wider.SetValueList({L"50 mm", L"5 mm; 6"});
    wider.SetExported(true);
    EXPECT_EQ(Edit(L"Width", wider), 0u);
    // No name is given, so HasLid keeps its own and only the value changes.
    ParamData off;
    off.SetBooleanValue(false);
    EXPECT_EQ(Edit(L"HasLid", off), 0u);
    const std::string after = Describe(*document);
    // The rename reaches the equation of Half, which now reads Breadth / 2 and gives 5 / 2 = 2.5.
    EXPECT_EQ(after, "Breadth = 50 mm (5.000000) exported | 50 mm | 5 mm; 6\nHalf = Breadth / 2 (2.500000)\n"
                     "Colour = light \"red\" key // of the lid\nHasLid = false\n");

    // The same by replay, from the file, and after undo and redo.
    KAxUtil::GetTranscriptMgr()->Stop();
    ZOxSceneDoc* const replayed = app.NewDocument(QOxDocument::PartDocument);
    KYxPart::Create(replayed->GetTQuDb());
    ASSERT_TRUE(KAxUtil::GetTranscriptMgr()->Replay(transcript, replayed).IsOk());
    EXPECT_EQ(Describe(*replayed), after);
    // Saved before the undo steps below, so the file holds the edited state.
    ASSERT_TRUE(document->Save(file.wstring()).IsOk());
    ZOxSceneDoc* const opened = app.NewDocument(QOxDocument::PartDocument);
    ASSERT_TRUE(opened->Open(file.wstring()).IsOk());
    EXPECT_EQ(Describe(*opened), after);
    // Two steps for two edits: first HasLid, then Width with its name, value list and export flag
    // together.
    ASSERT_TRUE(document->Undo().IsOk());
    ASSERT_TRUE(document->Undo().IsOk());
    EXPECT_EQ(Describe(*document), before);
    // One redo brings back only the first edit, and with it the name Breadth that the next line
    // looks up. 60 mm is 6 cm, so Half becomes 3.
    ASSERT_TRUE(document->Redo().IsOk());
    EXPECT_EQ(Edit(L"Breadth", ParamData({}, {}, L"60 mm")), 0u);
    EXPECT_EQ(Real(L"Half")->GetValue(), 3) << "it still follows";
}

TEST_F(ParameterRequest, RefusesWhatCantBeAndChangesNothing)
{
    AddLength(L"Width", L"40 mm");
    AddLength(L"Half", L"Width / 2");
    const std::string before = Describe(*document);
    ParamData text;
    text.SetStringValue(L"wide");
    // The cases are an unfinished equation, a circle (Half already depends on Width), a mass for a
    // length, a name in use, a good name with a bad unit, and a text for a number.
    const struct
    {
        ParamData data;
        uint32_t result;
    } cases[] = {
        {ParamData({}, {}, L"Width *"), MSG_QV_PARAMETER_REFUSED},
        {ParamData({}, {}, L"Half"), MSG_QV_PARAMETER_REFUSED},
        {ParamData({}, {}, L"1 kg"), MSG_QV_PARAMETER_REFUSED},
        {ParamData(L"Half"), MSG_QV_PARAMETER_REFUSED},
        {ParamData(L"Broad", L"mn"), MSG_QV_PARAMETER_REFUSED}, // neither gets the name
        {text, MSG_QV_PARAMETER_OTHER_KIND},
    };
    for (const auto& [data, result] : cases) {
        EXPECT_EQ(Edit(L"Width", data), result);
        // Compared after each case, so a request that fails halfway can't leave a part of its
        // change behind, such as the new name without the unit.
        EXPECT_EQ(Describe(*document), before);
    }
    // No name, a taken one, one with a leading digit and a space, and one that is a function. The
    // unit and equation are acceptable by themselves, so only the name can be the cause.
    for (const wchar_t* name : {L"", L"Half", L"2 w", L"sin"})
        EXPECT_EQ(Add(ParamData(name, L"mm", L"1.0")), MSG_QV_PARAMETER_REFUSED) << ToUtf8(name);
    EXPECT_EQ(Describe(*document), before);
}

TEST_F(ParameterRequest, TakesAnotherUnitWhereTheEquationLetsIt)
{
    AddLength(L"A", L"1.0");
    AddLength(L"B", L"A * 2");
    // The equation has no unit of its own and so far meant millimetres. Writing the mm into it
    // keeps the length at 1 mm, where a bare 1.0 would turn into an inch.
    EXPECT_EQ(Edit(L"A", ParamData({}, L"in")), 0u);
    EXPECT_EQ(Real(L"A")->GetEquation(), L"1.0 mm") << "it fits";
    // A * 2 is a length and can't be made an angle, unlike a plain number, which just gets the new
    // unit.
    EXPECT_EQ(Edit(L"B", ParamData({}, L"deg")), MSG_QV_PARAMETER_REFUSED);

    EXPECT_EQ(Edit(L"A", ParamData({}, L"deg")), 0u);
    EXPECT_EQ(Real(L"A")->GetEquation(), L"1.0 deg");
    // 0.2 is the last value that could be computed, 2 × 1 mm in centimetres.
    EXPECT_EQ(Real(L"B")->GetValue(), 0.2) << "it doesn't fit any more, and keeps its value";
    EXPECT_EQ(Edit(L"A", ParamData({}, {}, L"2 deg")), 0u) << "which is no reason to refuse others";
    // The number 2 is kept and becomes 2 mm, or 0.2 cm. The equation of B fits again and is
    // computed anew as 0.4.
    EXPECT_EQ(Edit(L"A", ParamData({}, L"mm")), 0u);
    EXPECT_EQ(Real(L"B")->GetValue(), 0.4);
}

TEST_F(ParameterRequest, BuildsWithTheSameValueOfAllTolerances)
{
    AddLength(L"A", L"40 mm");
    AddLength(L"B", L"A / 2");
    KYxRealToleranceInfo deviation;
    deviation.type = KYxRealToleranceInfo::Deviation;
    deviation.upper = L"0.5 mm";
    deviation.lower = L"-0.2 mm";
    ASSERT_TRUE(Real(L"A")->SetTolerance(deviation).IsOk());
    // The limits are 40 + 0.5 = 40.5 mm and 40 - 0.2 = 39.8 mm, and the median is their middle,
    // (4.05 + 3.98) / 2 = 4.015. Nominal comes last and shows the way back to the plain value.
    const std::pair<KYxReal::EComputeType, double> cases[] = {{KYxRealToleranceInfo::Upper, 4.05},
                                                              {KYxRealToleranceInfo::Lower, 3.98},
                                                              {KYxRealToleranceInfo::Median, 4.015},
                                                              {KYxRealToleranceInfo::Nominal, 4}};
    for (const auto& [type, value] : cases) {
        QVxResetRealsComputeTypeReq request(type);
        ASSERT_TRUE(document->ProcessChangeRequest(request).IsOk());
        EXPECT_NEAR(Real(L"A")->GetValue(), value, 1e-12);
        // B follows the value A has at the moment, though its own value type stays nominal.
        EXPECT_NEAR(Real(L"B")->GetValue(), value / 2, 1e-12);
        EXPECT_EQ(Real(L"A")->GetNominalValue(), 4);
        EXPECT_EQ(Real(L"B")->GetValueType(), KYxRealToleranceInfo::Nominal) << "it has no tolerance";
    }
}

TEST_F(ParameterRequest, DeletesWhatNothingNeeds)
{
    AddLength(L"A", L"1 mm");
    AddLength(L"B", L"A * 2");
    AddLength(L"C", L"B + A");
    EXPECT_EQ(Delete(L"A"), MSG_QV_PARAMETER_IN_USE);
    // CanDelete is told what else goes at the same time. With B alone C would still need A; with
    // both, nothing is left that does.
    EXPECT_FALSE(Find(*document, L"A")->CanDelete({Find(*document, L"B")}));
    EXPECT_TRUE(Find(*document, L"A")->CanDelete({Find(*document, L"B"), Find(*document, L"C")}));
    // Users go before what they use: C needs A and B, and B needs A.
    EXPECT_EQ(Delete(L"C"), 0u);
    EXPECT_EQ(Delete(L"B"), 0u);
    EXPECT_EQ(Delete(L"A"), 0u);
    AddLength(L"A", L"5 mm"); // the name is free again
    // Takes back the new A and then the three deletions. The refused deletion above left no step
    // to undo. With A at 2 mm, B is 0.4 and C is 0.4 + 0.2 = 0.6, which shows that the old links
    // work again.
    for (int i = 0; i < 4; ++i)
        ASSERT_TRUE(document->Undo().IsOk());
    EXPECT_EQ(Edit(L"A", ParamData({}, {}, L"2 mm")), 0u);
    EXPECT_NEAR(Real(L"C")->GetValue(), 0.6, 1e-12);
}

TEST_F(ParameterRequest, KeepsGroups)
{
    AddLength(L"A", L"1 mm");
    AddLength(L"B", L"A * 2");
    AddLength(L"C", L"B");
    // The first text is the internal name, which must be unique, and the second is the one
    // displayed. A different display name doesn't help the second request.
    QVxCreateCustomFolderReq create(L"Sizes", L"Sizes"), again(L"Sizes", L"Other");
    ASSERT_TRUE(document->ProcessChangeRequest(create).IsOk());
    EXPECT_EQ(document->ProcessChangeRequest(again).GetId(), MSG_QV_PARAMETER_GROUP_TAKEN);
    const TQuRef<KYxCustomParamMgr> groups = KYxDesignUnit::Of(document->GetTQuDb())->GetCustomParamMgr();
    // Changes the displayed name only, which is why the parameters below still join Sizes while
    // the group is found as Lengths.
    QVxEditCustomFolderReq rename(groups->FindFolderWithDisplayName(L"Sizes"), L"Lengths");
    ASSERT_TRUE(document->ProcessChangeRequest(rename).IsOk());
    for (const wchar_t* name : {L"A", L"C"})
        Group(name, L"Sizes");
    // With true the group's parameters are deleted too, as far as possible. C goes, but A stays
    // because B, which isn't in the group, uses it; A merely loses its mark of membership.
    QVxDeleteCustomFolderReq remove(groups->FindFolderWithDisplayName(L"Lengths"), true);
    ASSERT_TRUE(document->ProcessChangeRequest(remove).IsOk());
    EXPECT_EQ(Describe(*document), "A = 1 mm (0.100000)\nB = A * 2 (0.200000)\n") << "B needs A";
    EXPECT_TRUE(groups->GetFolders().empty());
    EXPECT_FALSE(TQu::FindAttribute<KYxCustomFolderParamAttr>(*Find(*document, L"A")));

    KAxUtil::GetTranscriptMgr()->Stop();
    ZOxSceneDoc* const replayed = app.NewDocument(QOxDocument::PartDocument);
    KYxPart::Create(replayed->GetTQuDb());
    ASSERT_TRUE(KAxUtil::GetTranscriptMgr()->Replay(transcript, replayed).IsOk());
    EXPECT_EQ(Describe(*replayed), Describe(*document));
    // A single step restores the group, the deleted C and its membership.
    ASSERT_TRUE(document->Undo().IsOk());
    EXPECT_EQ(groups->GetFolders().at(0)->GetDisplayName(), L"Lengths");
    EXPECT_TRUE(TQu::FindAttribute<KYxCustomFolderParamAttr>(*Find(*document, L"C"))->HasFolderName(L"Sizes"));
}

TEST_F(ParameterRequest, KeepsProtectedParametersOfADeletedGroup)
{
    AddLength(L"A", L"1 mm");
    AddLength(L"B", L"2 mm");
    QVxCreateCustomFolderReq create(L"Sizes", L"Sizes");
    ASSERT_TRUE(document->ProcessChangeRequest(create).IsOk());
    for (const wchar_t* name : {L"A", L"B"})
        Group(name, L"Sizes");
    // Nothing uses A or B, so only this restriction can keep A when the group is deleted. It is
    // attached directly and not by a request.
    KYxNewAttribute<KYxUserActionRestrictionsAttr>(*Find(*document, L"A"), document->GetTQuDb().TransientSegment(),
                                                   KYxUserActionRestrictionsAttr::Delete);
    QVxDeleteCustomFolderReq remove(
        KYxDesignUnit::Of(document->GetTQuDb())->GetCustomParamMgr()->FindFolderWithDisplayName(L"Sizes"), true);
    ASSERT_TRUE(document->ProcessChangeRequest(remove).IsOk());
    EXPECT_EQ(Describe(*document), "A = 1 mm (0.100000)\n");
}

TEST_F(ParameterRequest, WorksInDrawings)
{
    ZOxSceneDoc* const drawing = app.NewDocument(QOxDocument::DrawingDocument);
    KYxDrawing::Create(drawing->GetTQuDb());
    QVxCreateParamEqnReq add(ParamData(L"Scale", L"mm", L"2"));
    ASSERT_TRUE(drawing->ProcessChangeRequest(add).IsOk());
    // The first parameter added gets number 1, even if the drawing already holds parameters of its
    // own.
    EXPECT_EQ(add.GetParameter()->GetNodeId(), 1u) << "what every drawing has isn't counted";
    ASSERT_TRUE(drawing->Save(file.wstring()).IsOk());
    ZOxSceneDoc* const opened = app.NewDocument(QOxDocument::DrawingDocument);
    ASSERT_TRUE(opened->Open(file.wstring()).IsOk());
    // No drawing is created in the reopened document, as its content comes from the file. The bare
    // 2 reads as 2 mm there, which is 0.2 cm.
    EXPECT_EQ(Describe(*opened), "Scale = 2 mm (0.200000)\n");
}

} // namespace
