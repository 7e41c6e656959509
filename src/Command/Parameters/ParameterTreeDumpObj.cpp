/*
 * Copies the folders and rows of the Parameters dialog into a tree of dump objects.
 * EquationParamDlg::Dump makes the dialog's node, and under it hang in turn the tree, its folders,
 * their rows and each row's parameter.
 */
#include "Command/Parameters/ParameterTreeDumpObj.h"

#include "Command/Parameters/EquationParamDlg.h"

namespace {

// Node 12 gives "RowId=12".
std::wstring NameRow(int node)
{
    return L"RowId=" + std::to_wstring(node);
}

std::unique_ptr<TQuTempDumpObj> DumpParameter(const KYxScalar& parameter)
{
    auto dump = std::make_unique<TQuTempDumpObj>(
        std::vector<std::wstring>{parameter.GetMeta()->GetName(), parameter.GetName()});
    dump->AddAttr(L"NodeId", std::to_wstring(parameter.GetNodeId()));
    return dump;
}

} // namespace

QVxParameterTreeDumpObj::QVxParameterTreeDumpObj(const QVxTreeListControl& tree) : TQuTempDumpObj({L"[Tree]"})
{
    for (const ParamTreeFolder& folder : tree.GetFolders())
        AddChild(std::make_unique<QVxParameterFolderDumpObj>(folder));
}

QVxParameterFolderDumpObj::QVxParameterFolderDumpObj(const ParamTreeFolder& folder)
    : TQuTempDumpObj({folder.name, NameRow(folder.node)})
{
    for (const TQuRef<KYxScalar>& parameter : folder.parameters) {
        if (!parameter)
            continue;
        const auto row = folder.rows.find(parameter);
        // A parameter without a row is still dumped, with kNone as its number. One named d0 at
        // node 7 reads "d0, RowId=7".
        const int node = row == folder.rows.end() ? VEQxTreeListNodes::kNone : row->second;
        auto dump =
            std::make_unique<TQuTempDumpObj>(std::vector<std::wstring>{parameter->GetName() + L", " + NameRow(node)});
        // Filled first, because the next step moves the row into the folder.
        dump->AddChild(DumpParameter(*parameter));
        AddChild(std::move(dump));
    }
}

void EquationParamDlg::Dump(TQuTempDumpObj& parent) const
{
    auto dialog = std::make_unique<TQuTempDumpObj>(std::vector<std::wstring>{L"EquationParamDlg"});
    dialog->AddChild(std::make_unique<QVxParameterTreeDumpObj>(m_tree));
    parent.AddChild(std::move(dialog));
}
