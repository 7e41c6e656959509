// The styles editor on a drawing, for tests that use it as a person does.
#pragma once

#include "Bench.h"
#include "Control/Styles/Resources.h"
#include "Control/Styles/StylesEditorDialog.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

// Gives a test a fresh drawing with a text style Title of size 0.7, and at most one styles editor
// on it. Input goes through the bench as a user's would, while results are read from the tree or
// from the document's database. Open has to come before any helper that touches the tree. The
// typed height and the stored size differ in unit: "9 mm" is stored as 0.9.
constexpr char kHeight[] = "4741"; // of a text style

// It is modeless, so that a test can look at it between steps.
class StylesEditorBench : public testing::Test
{
protected:
    StylesEditorBench() { m_bench.Play({"drawing", "style text Title Size 0.7"}); }
    ~StylesEditorBench() override
    {
        // A test may have opened no editor, or may have closed its window already, so both are
        // checked.
        if (m_editor && m_editor->m_hWnd)
            m_editor->DestroyWindow();
    }

    QVxStylesEditorDialog& Open(const std::string& collection = {})
    {
        if (m_editor && m_editor->m_hWnd)
            m_editor->DestroyWindow();
        m_editor.reset(); // which remembers its filter
        m_editor = std::make_unique<QVxStylesEditorDialog>(KAxDocUtil::GetActiveDocument(), nullptr, collection);
        m_editor->Create();
        return *m_editor;
    }
    CTreeCtrl& GetTree() { return static_cast<CTreeCtrl&>(*m_editor->GetDlgItem(IDC_STYLES_TREE)); }
    std::wstring GetSelected() { return GetTree().GetItemText(GetTree().GetSelectedItem()); }

    std::vector<std::wstring> GetStyles(const char* collection)
    {
        std::vector<std::wstring> names;
        // Walks the direct children of the collection's node, in the order shown.
        HTREEITEM item = GetTree().GetChildItem(m_editor->FindStyleCollectionNode(nullptr, collection));
        for (; item; item = GetTree().GetNextSiblingItem(item))
            names.push_back(GetTree().GetItemText(item));
        return names;
    }
    void Choose(const std::string& path) { m_bench.Play({"choose " + std::to_string(IDC_STYLES_TREE) + " " + path}); }
    void Edit(const std::string& height) { m_bench.Play({"set " + std::string(kHeight) + " " + height}); }
    // Reads the document and not the editor, so an unsaved edit does not show here. It works
    // without an open window, and a style that is not found gives 0.
    double GetSize(const wchar_t* style)
    {
        const KUxStyleLink link{KUxStylesManager::c_TextStyleCollection, style};
        const auto found = KUxStylesManager::FindStyle(KAxDocUtil::GetActiveDocument()->GetTQuDb(), link);
        return found ? std::stod(found->GetValues().at(L"Size")) : 0;
    }

    Bench m_bench;
    // Declared after the bench, so the editor goes first and its document is still there.
    std::unique_ptr<QVxStylesEditorDialog> m_editor;
};
