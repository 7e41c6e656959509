// Steps that make parts and assemblies families, and turn rows of their tables into members.
#include "Application.h"
#include "KU/Document.h"
#include "QvSrv/Family/MemberRequests.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "QvSrv/Family/TableRequests.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/System/Path.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Family/FamilyMember.h"

#include <fstream>
#include <ostream>
#include <sstream>

namespace {
void MakeFamily(const Application& application, const Folders& folders, Words& words)
{
    const std::filesystem::path file = folders.Find(words.Next("file"));
    std::ifstream stream(file);
    if (!stream)
        throw StepError("there is no file " + file.string());
    std::ostringstream text;
    text << stream.rdbuf();
    Process(application, *MakeCounted<QVxCreateTableRequest>(FromUtf8(text.str())));
}

void SaveMember(const Application& application, const Folders& folders, Words& words)
{
    ZOxSceneDoc& family = NeedDocument(application);
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(&family);
    const int row = QVxPartDeselUtil::GetIndexFromRowName(table, FromUtf8(words.Next("member")));
    YAZxTableFields fields = table ? table->GetFields(row) : YAZxTableFields();
    while (words.Take("with")) {
        const std::string label = words.Next("column");
        const int column = table ? table->FindColumn(FromUtf8(label)) : -1;
        if (column < 0)
            throw StepError("there is no column '" + label + "'");
        fields.at(size_t(column)).SetData(FromUtf8(words.Next("value")));
    }
    const std::wstring file = words.Take("as") ? FromPath(folders.output / words.Next("file")) : std::wstring();
    const TQuRef<KYxComponent> component = KYxComponent::Of(family.GetTQuDb());
    if (family.GetDocumentType() == QOxDocument::AssemblyDocument)
        Expect(family.ProcessChangeRequest(*MakeCounted<QVxElaborateMemberRequest>(component, fields, row, file)));
    else
        Expect(family.ProcessChangeRequest(*MakeCounted<QVxFamvarSaveMemberRequest>(component, fields, row, file)));
}

void PrintTable(std::ostream& output, const ZOxSceneDoc& document)
{
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(&document);
    for (int row = 0; table && row < table->NumRows(); ++row) {
        output << (row == table->GetDefaultRow() ? "> " : "  ");
        for (const YAZxTableField& field : table->GetFields(row))
            output << ToUtf8(field.GetData()) << "; ";
        output << "\n";
    }
    if (const TQuRef<KYxFamilyMember> member = KYxFamilyMember::Of(document.GetTQuDb()))
        output << "member " << Quote(member->GetOrigin().memberName) << " of "
               << Quote(FromPath(ToPath(member->GetFamilyFile()).filename())) << "\n";
}

// - `family sizes.txt`: the part or assembly gets the table that the text file describes. First comes a line with what
//   the columns are about, such as `Member; d0 key; d1 custom 10 mm to 40 mm step 5 mm`, then one for each member, such
//   as `M; 40 mm; 20 mm`. Members are chosen by their keys, and custom values are typed then. Columns can be about
//   parameters, features, work features, properties (`General:Title`), components (`Plate:1:Include/Exclude`), the
//   `Part Number`, `File Name`, `Sheet Metal Rule` and `Unfold Rule`. Above them can stand `names plate-00`, which is
//   what new members are called, and `default M`, the member that the file itself shows
// - `save member M`: the file of that row, beside the family; `save member M with d2 "25 mm" as bracket1.qpk` gives it
//   a value of the user's and a name
// - `print family`: the table, and what a member knows of its family
const StepArea s_familySteps([](Scenario& scenario, Application& application, const Folders& folders) {
    scenario.Add("family", [&](Words& words) { MakeFamily(application, folders, words); });
    scenario.Add("save member", [&](Words& words) { SaveMember(application, folders, words); });
    scenario.AddPrint("family", [&](std::ostream& output) { PrintTable(output, NeedEditedDocument(application)); });
});
} // namespace
