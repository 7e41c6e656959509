/*
 * Implements selections that are known by their entry in the browser. The constructor derives a
 * scene path from the browser path, while the object is read from the entry again at each use. The
 * base class names, renames, compares and draws on that footing, and draws by way of the
 * selections that SelectChildren makes of datums or faces. In the other direction,
 * MakeRecordSelection turns a target such as OnTarget writes back into a selection. The table at
 * the end offers this for parts and for assemblies.
 */
#include "Scene/Annotation/3daRecordSelections.h"

#include "KU/SelectionGenerator.h"
#include "QE/Entry.h"
#include "QvSrv/Annotation/AnnotationReqs.h"
#include "QvSrv/Annotation/MoveRequests.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Annotation/3daKinds.h"
#include "Scene/Annotation/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "tqu/Database.h"

// The type number has to differ from class to class: QVx3daDatumFilter recognizes collectors by
// it. With constinit the record is ready before any dynamic initialization runs.
constinit const VOxSelectionRecord QVx3daDatumCollectorSelection::kRecord{
    .type = 490, .name = MSG_DATUM_COLLECTOR, .word = L"datum collector"};
constinit const VOxSelectionRecord QVx3daDrfSelection::kRecord{
    .type = 493, .name = MSG_DATUM_REFERENCE_FRAME, .word = L"datum reference frame"};
constinit const VOxSelectionRecord QVx3daToleranceFeatureSelection::kRecord{
    .type = 504, .name = MSG_TOLERANCE_FEATURE, .word = L"tolerance feature"};

namespace {
// A function of its own because the base class needs the finished path in the initializer list.
// Whether the conversion succeeded isn't passed on, so SelectChildren tests for an empty path.
VOxScenePath FindPathToComponent(const QExAbsPath& entry)
{
    VOxScenePath path;
    QVxPathUtil::PathToPath(entry, path);
    return path;
}
} // namespace

// The path is taken from the parameter, since m_browserPath is initialized only after the base
// class. There was no pick in the view, so the point is the origin.
QVx3daRecordSelection::QVx3daRecordSelection(const QExAbsPath& path)
    : VOxSelection(FindPathToComponent(path), PkGePoint3d::kOrigin), m_browserPath(path)
{
}

// The entry may be asked for only while the path is valid. Callers must expect null, also from a
// selection that had an object earlier.
TQuRef<KYxNode> QVx3daRecordSelection::GetObject() const
{
    return m_browserPath.IsValid() ? TQuRefCast<KYxNode>(m_browserPath.Entry()->GetObject()) : nullptr;
}

// The pointer leads to the member and is good only as long as this selection lives. Paths of other
// types are left to the base class.
const JAxHierPath* QVx3daRecordSelection::GetHierPath(const std::type_info& type, bool allowDerived)
{
    return type == typeid(QExAbsPath) ? &m_browserPath : VOxSelection::GetHierPath(type, allowDerived);
}

// The class must match exactly, so two kinds of record on one entry differ. Neither the scene path
// nor the point counts. A null argument compares as unequal.
bool QVx3daRecordSelection::IsEqual(const SmartPtr<ZOxSelection>& other) const
{
    const auto* record = dynamic_cast<const QVx3daRecordSelection*>(other.get());
    return record && typeid(*record) == typeid(*this) && record->m_browserPath == m_browserPath;
}

// Only prepares the request. The name changes when the caller has it carried out.
JAxResult QVx3daRecordSelection::Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request)
{
    request = MakeCounted<QVx3DARenameRequest>(GetObject(), name);
    return {};
}

// The children are made anew at each drawing, so datums or faces that were added or dropped in the
// meantime show correctly. Children that aren't scene selections are passed over.
void QVx3daRecordSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    for (const SmartPtr<ZOxSelection>& child : SelectChildren())
        if (const auto scene = DynamicCast<VOxSelection>(child))
            scene->Draw(context, isPreview);
}

std::wstring QVx3daRecordSelection::GetNameInModel() const
{
    return GetObject() ? GetObject()->GetName() : std::wstring();
}

KUxPathedObject QVx3daRecordSelection::OnTarget() const
{
    // The object comes first because the path is created in its database. Without an object the
    // target stays empty.
    const TQuRef<KYxNode> object = GetObject();
    if (!object)
        return {};
    KUxPath path(TQu::DatabaseOf(object));
    GetPath().ConvertTo(path);
    return {path, MakeCounted<KUxIDedObject>(object, GetObjectType())};
}

bool QVx3daDatumCollectorSelection::CanDelete() const
{
    // A collector inside a component can't be deleted while another document, such as the assembly
    // around it, is the active one.
    return GetObject() && KAxDocUtil::DocumentOf(GetObject()) == KAxDocUtil::GetActiveServerDocument();
}

JAxResult QVx3daDatumCollectorSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    request = MakeCounted<QVx3daDeleteRequest>(GetDatumCollector());
    return {};
}

ZOxSelectionSet::List QVx3daDatumCollectorSelection::SelectChildren() const
{
    ZOxSelectionSet::List children;
    // Each datum starts from a fresh copy of the path, and its node is pushed onto that copy. With
    // one shared path the second datum would end up below the first. Datums without a node, or of
    // a kind that can't be selected, are left out, so the list can be shorter than GetDatums.
    if (const TQuRef<ZEx3daDatumCollector> collector = GetDatumCollector(); collector && !GetPath().IsEmpty())
        for (const TQuRef<ZEx3DAnnotation>& datum : collector->GetDatums())
            if (VOxScenePath path = GetPath();
                const auto node = QVxPathUtil::PushNodeOf<QVx3DAnnotationNode>(datum, path))
                if (const QVx3daKind* kind = QVx3daKind::Of(*node))
                    children.push_back(kind->pick(node.get(), path, PkGePoint3d::kOrigin));
    return children;
}

ZOxSelectionSet::List QVx3daToleranceFeatureSelection::SelectChildren() const
{
    ZOxSelectionSet::List children;
    // Faces are held as references and are resolved along this path. One that yields no selection
    // is skipped, and the others still appear.
    if (const TQuRef<ZEx3daToleranceFeature> feature = GetToleranceFeature(); feature && !GetPath().IsEmpty())
        for (const KYxWorkReference& face : feature->GetFaces())
            if (const SmartPtr<VOxSelection> selection = QVxReferenceUtil::MakeSelection(face, GetPath()))
                children.push_back(selection);
    return children;
}

namespace {
// The inverse of OnTarget. Gives null when the target names no object, when the object is of
// another class, or when the browser has no entry for it.
template <class Selection, class Object> JAxSelection* MakeRecordSelection(const KUxPathedObject& target)
{
    const auto named = DynamicCast<KUxIDedObject>(target.Object());
    const auto object = named ? TQuRefCast<Object>(named->ObjectRef()) : nullptr;
    if (!object)
        return nullptr;
    // A target holds the scene path and the object but not the browser path that the constructor
    // wants, so the entry has to be searched for.
    const QExAbsPath entry = QVxPathUtil::FindBrowserPath(VOxScenePath::ConvertFrom(target.Path()), object);
    return entry.IsValid() ? new Selection(entry) : nullptr;
}
} // namespace

JAxSelection* QVx3daDatumCollectorSelection::GenerateFromTarget(KUxPathedObject target)
{
    return MakeRecordSelection<QVx3daDatumCollectorSelection, ZEx3daDatumCollector>(target);
}

JAxSelection* QVx3daDrfSelection::GenerateFromTarget(KUxPathedObject target)
{
    return MakeRecordSelection<QVx3daDrfSelection, ZEx3daDRF>(target);
}

JAxSelection* QVx3daToleranceFeatureSelection::CreateFromPathedObject(KUxPathedObject target)
{
    return MakeRecordSelection<QVx3daToleranceFeatureSelection, ZEx3daToleranceFeature>(target);
}

// An inactive filter and a null selection both refuse. The test goes by the number in the record.
bool QVx3daDatumFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    return IsActive() && selection && selection->IsKindOf(QVx3daDatumCollectorSelection::kRecord.type);
}

namespace {
constexpr auto kPart = QOxDocument::PartDocument, kAssembly = QOxDocument::AssemblyDocument;
// Every class stands here twice, once for each type of document. Its code must be the one that its
// GetObjectType returns, or a target written by OnTarget wouldn't find its way back to the class.
const KUxSelectionGenerator s_records[] = {
    {kPart, QVx3daDatumCollectorSelection::kObjectType, QVx3daDatumCollectorSelection::GenerateFromTarget},
    {kAssembly, QVx3daDatumCollectorSelection::kObjectType, QVx3daDatumCollectorSelection::GenerateFromTarget},
    {kPart, QVx3daDrfSelection::kObjectType, QVx3daDrfSelection::GenerateFromTarget},
    {kAssembly, QVx3daDrfSelection::kObjectType, QVx3daDrfSelection::GenerateFromTarget},
    {kPart, QVx3daToleranceFeatureSelection::kObjectType, QVx3daToleranceFeatureSelection::CreateFromPathedObject},
    {kAssembly, QVx3daToleranceFeatureSelection::kObjectType, QVx3daToleranceFeatureSelection::CreateFromPathedObject},
};
} // namespace
