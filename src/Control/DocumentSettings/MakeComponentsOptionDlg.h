// How the files are called, where they go and from which templates they begin when the bodies of a part become
// components of an assembly. Only OK changes the options.
#pragma once

#include "Control/Common/DialogFields.h"
#include "MFC/ComboBox.h"
#include "Pravik/Button.h"
#include "Pravik/ComboBoxEx.h"
#include "WJ/Dialog.h"
#include "ky/Component/ModelingSettings.h"

class ZOxSceneDoc;

class QVxMakeComponentsOptionDlg : public QVxDialogWithFields<QVxDialog>
{
    DECLARE_MESSAGE_MAP()

public:
    QVxMakeComponentsOptionDlg(const ZOxSceneDoc* document, MakeComponentsOptions& options, CWnd* parent);

protected:
    BOOL OnInitDialog() override;
    void OnOK() override;
    void OnFieldChanged(UINT id) override;
    HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT type);

private:
    // What the dialog says of the parts' files, and of the assembly's.
    struct Files
    {
        MakeComponentsOptions::Files& options;
        int hasPrefix, prefix, hasSuffix, suffix, whenTaken, location, folder, browse, structure; // the controls
        bool usesPrefix = !options.prefix.empty(), usesSuffix = !options.suffix.empty();
        bool isFolderMissing = false;
        QojButton browseButton{};
        QojComboBoxEx structures{};
    };
    struct Templates
    {
        int list, browse; // the controls
        JAxGUID subType;
        const wchar_t* extension;
        std::wstring& chosen;
        CString shownFirst{}; // the usual one while nothing is chosen
        CComboBox box{};
        QojButton browseButton{};
    };

    void Add(Files& files);
    void AddAffix(int id, std::wstring& affix);
    void DoDataExchange(CDataExchange* exchange) override;

    static bool CheckAffix(const CString& text, bool prompts);
    static bool CheckFolderExists(const std::wstring& folder, bool prompts);
    void NeedFolder(Files& files);
    void BrowseLocation(Files& files);
    void OnKillFocusLocation(Files& files);
    void OnBrowsePartLocation() { BrowseLocation(m_parts); }
    void OnBrowseAssemblyLocation() { BrowseLocation(m_assembly); }
    void OnKillFocusPartLocation() { OnKillFocusLocation(m_parts); }
    void OnKillFocusAssemblyLocation() { OnKillFocusLocation(m_assembly); }

    void FillTemplateLists(const std::wstring& folder);
    static void SelectTemplate(Templates& templates, const std::wstring& folder);
    bool BrowseTemplate(Templates& templates); // false: none was chosen
    void OnBrowsePartTemplate() { BrowseTemplate(m_partTemplates); }
    void OnBrowseSheetMetalTemplate() { BrowseTemplate(m_sheetMetalTemplates); }
    void OnBrowseAssemblyTemplate();
    void OnAssemblyTemplateChanged(); // its structure in bills of materials becomes the assembly's
    void SelectAssemblyBOMStructure(int32_t structure);

    const ZOxSceneDoc* m_document;
    MakeComponentsOptions& m_options;
    MakeComponentsOptions m_edited;
    Files m_parts, m_assembly;
    Templates m_partTemplates, m_sheetMetalTemplates, m_assemblyTemplates;
    const std::array<Templates*, 3> m_templates{&m_partTemplates, &m_sheetMetalTemplates, &m_assemblyTemplates};
};
