/*
 * Checks which commands are offered as treatments for a diagnosis. A handbook collects treatments
 * and other handbooks, and answers with those that fit a patient and its diagnosis; GetCommands
 * turns the answer into command numbers that can be compared. The interface tests add a real part,
 * because there the patient and its read-only state decide as well. The last test covers a
 * callback that counts only while the object holding it exists.
 */
#include "Command/Recover/Treatment.h"

#include "ky/Assembly/CompInterfaceQuery.h"
#include "ky/Diagnosis/Examination.h"
#include "ky/Part/Part.h"

namespace {
// Uses one number for both values of the base class, so the command found tells which treatment it
// was.
class NamedTreatment : public QVxTreatment_List
{
public:
    NamedTreatment(uint32_t command, std::initializer_list<const TQuMetaType*> diagnoses)
        : QVxTreatment_List(command, command)
    {
        for (const TQuMetaType* each : diagnoses)
            Add(each);
    }
};

std::vector<uint32_t> GetCommands(const QVxTreatmentHandbook& handbook, const TQuRef<KYxObject>& patient,
                                  const JAxDiagnosis& diagnosis)
{
    QVxTreatmentHandbook::Treatments found;
    handbook.GetTreatments(patient, &diagnosis, found);
    std::vector<uint32_t> commands;
    for (const auto& each : found)
        commands.push_back(each->GetCommand());
    return commands;
}
} // namespace

TEST(TreatmentHandbook, ListsWhatHelpsAgainstExactlyThatDiagnosis)
{
    const auto inner = std::make_shared<QVxTreatmentHandbook>();
    inner->AddTreatment(std::make_shared<NamedTreatment>(1, std::initializer_list{KYxLostFileDiagnosis::_GetMeta()}));
    QVxTreatmentHandbook handbook;
    handbook.AddTreatment(std::make_shared<NamedTreatment>(2, std::initializer_list{KYxDiagnosis::_GetMeta()}));
    handbook.AddTreatment(std::make_shared<NamedTreatment>(3, std::initializer_list{KYxLostFileDiagnosis::_GetMeta()}));
    handbook.AddTreatmentHandbook(inner);
    const QVxTreatmentHandbook copy = handbook;
    // Empties the original, so the copy has to hold the treatments and the inner handbook by
    // itself.
    handbook = {};
    // Those of the inner handbook come first, although it was added last. Treatment 2, given for
    // KYxDiagnosis, is offered for neither diagnosis: the type must match exactly.
    EXPECT_THAT(GetCommands(copy, {}, *MakeCounted<KYxLostFileDiagnosis>(nullptr)), testing::ElementsAre(1, 3));
    EXPECT_THAT(GetCommands(copy, {}, *MakeCounted<KYxLostGeometryDiagnosis>(nullptr)), testing::IsEmpty());
}

namespace {
class ReadOnlyInterfaces : public KYxCompInterfaceQuery
{
public:
    using KYxCompInterfaceQuery::KYxCompInterfaceQuery;
    bool IsReadOnly(const KYxInterfaceId&) const override { return true; }
};
} // namespace

TEST(InterfaceTreatments, SpareWhatCannotBeChanged)
{
    TQuDatabase database;
    const TQuRef<KYxPart> part = KYxPart::Create(database);
    // Makes a new constraint at each call, so the composite gets two of its own and mate stays
    // single.
    const auto define = [&] {
        TQuRef<KYxCompInterfaceConstraint> made;
        const KYxCompInterfaceConstraint::Definition mate{.geometry = {.node = part->GetOriginFeatures()[2]},
                                                          .value = L"0"};
        EXPECT_TRUE(KYxCompInterfaceConstraint::Create(*part, mate, &made).IsOk());
        return made;
    };
    const TQuRef<KYxCompInterfaceConstraint> mate = define();
    TQuRef<KYxCompInterfaceConstraint> composite;
    EXPECT_TRUE(KYxCompInterfaceConstraint::Combine(*part, L"Both", {define(), define()}, &composite).IsOk());
    QVxTreatmentHandbook handbook;
    handbook.AddTreatment(std::make_shared<QVxEditAtomicInterfaceDefTreatment>());
    handbook.AddTreatment(std::make_shared<QVxDeleteAtomicInterfaceDefTreatment>());

    const auto diagnosis = MakeCounted<KYxAtomicDefMissingGeomDiagnosis>(mate);
    EXPECT_THAT(GetCommands(handbook, mate, *diagnosis), testing::ElementsAre(31066, 24619));
    // The diagnosis still names mate; only the patient differs, and a composite loses one of the
    // two commands.
    EXPECT_THAT(GetCommands(handbook, composite, *diagnosis), testing::ElementsAre(24619));
    // Takes effect by being constructed on the database, and from here on each interface counts as
    // read-only.
    const ReadOnlyInterfaces readOnly(database);
    EXPECT_THAT(GetCommands(handbook, mate, *diagnosis), testing::IsEmpty());
}

TEST(GeometryLoss, IsAskedNoMoreOnceItsModuleHasGone)
{
    TQuDatabase database;
    const TQuRef<KYxNode> plane = KYxPart::Create(database)->GetOriginFeatures()[2];
    {
        // The callback reports a fault for whatever node it is given, so Find must succeed inside
        // this block and fail after it.
        const KYxGeometryLoss ofModule([](const TQuRef<KYxNode>&) { return KYxGeometryLoss::Fault{1}; });
        EXPECT_TRUE(KYxGeometryLoss::Find(plane));
    }
    EXPECT_FALSE(KYxGeometryLoss::Find(plane));
}
