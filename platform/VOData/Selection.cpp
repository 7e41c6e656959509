/*
 * Gives scene selections their default comparison, names and bounds, drawn mainly from the path to
 * the picked node. Equality compares the paths and, unless excluded, the manipulators, while the
 * hash key is made from the path alone. Calls with a general selection are cast first and passed
 * to the overload for scene selections, which derived classes can override.
 */
#include "VOData/Selection.h"

#include "QE/DocManager.h"

constinit const VOxSelectionRecord VOxSelection::kRecord{.type = -2};

SmartPtr<VOxSelection> VOxToSceneSelection(const SmartPtr<ZOxSelection>& selection)
{
    const bool isInScene = selection && selection->IsA<VOxSelection>();
    return isInScene ? static_cast<VOxSelection*>(selection.get()) : nullptr;
}

VOxSelection::VOxSelection(const VOxScenePath& path, const PkGePoint3d& point) : m_path(path), m_point(point) {}

VOxSelection::~VOxSelection() = default;

void VOxSelection::SetManipulator(std::shared_ptr<VOxManipulator> manipulator)
{
    m_manipulator = std::move(manipulator);
}

void VOxSelection::DestroyManipulator()
{
    m_manipulator = nullptr;
}

std::wstring VOxSelection::GetTypeName() const
{
    return GetTypeNameString(GetRecord().name);
}

std::vector<std::wstring> VOxSelection::Dump_Name() const
{
    std::vector<std::wstring> names{GetRecord().word ? GetRecord().word : GetTypeName()};
    if (const std::wstring name = GetNameInModel(); !name.empty())
        names.push_back(name);
    return names;
}

const JAxHierPath* VOxSelection::GetHierPath(const std::type_info& type, bool)
{
    // The result is kept in m_browserPath and the pointer leads there, so the next search, here or
    // in FindBrowserPath, overwrites it.
    if (type == typeid(QExAbsPath) && GetPath().FindBrowserPath(m_browserPath))
        return &m_browserPath;
    return type == typeid(VOxScenePath) && GetPath().IsValid() ? &GetPath() : nullptr;
}

const QExAbsPath* VOxSelection::FindBrowserPath(const TQuRefBase& object)
{
    m_browserPath = GetPath().FindBrowserPath(object);
    return m_browserPath.IsEmpty() ? nullptr : &m_browserPath;
}

bool VOxSelection::IsEqual(const SmartPtr<ZOxSelection>& other) const
{
    const SmartPtr<VOxSelection> selection = VOxToSceneSelection(other);
    // The type after the cast chooses the other overload; passing the argument itself would call
    // this one again.
    return selection && IsEqual(selection);
}

bool VOxSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    return other && GetPath() == other->GetPath() &&
           (ExcludeManipulatorFromIsEqual() || GetManipulator() == other->GetManipulator());
}

bool VOxSelection::IsComponentOf(const SmartPtr<ZOxSelection>& whole) const
{
    const SmartPtr<VOxSelection> selection = VOxToSceneSelection(whole);
    return selection && IsComponentOf(selection);
}

bool VOxSelection::IsComponentOf(const SmartPtr<VOxSelection>& whole) const
{
    // An empty path is the beginning of every other, so it is ruled out as a whole. A selection
    // with the same path counts as a component too, and the argument mustn't be null.
    return !whole->GetPath().IsEmpty() && GetPath().HasSameRootPath(whole->GetPath());
}

BBox VOxSelection::BoundingBox() const
{
    const TQuRef<VOxSceneNode> node = GetPath().Top();
    return node ? node->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

uint32_t VOxSelection::HashKey() const
{
    uint64_t key = 0;
    for (const TQuRef<VOxSceneNode>& node : GetPath())
        key = (key ^ node.GetSerial()) * 0x9e3779b97f4a7c15u;
    // The upper half is taken because a multiplication carries only upwards. The last bit is set
    // so that the key is never 0: an empty path gives 1.
    return static_cast<uint32_t>(key >> 32) | 1;
}
