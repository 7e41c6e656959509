// The sheets of materials and appearances: one page each, with the density or the colour. The editors of the material
// commands show the rest.
#include "Command/Material/Resources.h"
#include "Control/Styles/StylesPropertySheet.h"
#include "JAx/Message.h"
#include "JAx/ScopedFlag.h"
#include "KU/TavrineUtil.h"
#include "MFC/App.h"
#include "MFC/Edit.h"
#include "MFC/Resources.h"
#include "QvSrv/Style/TavrineStyleRequests.h"
#include "Styles/Resources.h"
#include "Styles/StyleTypes.h"
#include "Windows/Text/TypedNumber.h"
#include "ZOSrv/SceneDoc.h"

#include <cmath>
#include <functional>

namespace {

class NumbersPage : public QVxStylesPropertyPage
{
public:
    using FindFault = std::function<std::wstring(double number)>; // what the user is told; empty: it can be taken

    NumbersPage(UINT templateId, std::vector<int> fields, FindFault findFault)
        : QVxStylesPropertyPage(templateId), m_fields(std::move(fields)), m_findFault(std::move(findFault))
    {
    }

    void Show(const std::vector<double>& numbers)
    {
        const JAxScopedFlag showing(m_isShowing);
        m_shown = numbers;
        for (size_t i = 0; i < m_fields.size(); ++i)
            SetDlgItemText(m_fields[i], Write(numbers[i]));
    }
    std::vector<double> GetNumbers() const // NaN for what is none
    {
        std::vector<double> numbers;
        for (size_t i = 0; i < m_fields.size(); ++i) {
            CString text;
            GetDlgItemText(m_fields[i], text);
            const bool isShown = i < m_shown.size() && text == Write(m_shown[i]); // which has all its digits
            numbers.push_back(isShown ? m_shown[i] : ReadTypedNumber(text).value_or(std::nan("")));
        }
        return numbers;
    }
    bool UpdateStyleData(bool isFinal) override
    {
        const std::vector<double> numbers = m_isDirty ? GetNumbers() : std::vector<double>();
        for (size_t i = 0; i < numbers.size(); ++i) {
            const std::wstring fault =
                std::isnan(numbers[i]) ? JAxUtil::LoadJAxMessage(IDS_ENTER_NUMBER) : m_findFault(numbers[i]);
            if (fault.empty())
                continue;
            if (isFinal) {
                AfxMessageBox(fault);
                GotoDlgCtrl(GetDlgItem(m_fields[i]));
            }
            return false;
        }
        return true;
    }
    void SetIsDirty(bool isDirty) override
    {
        m_isDirty = isDirty;
        QVxStylesPropertyPage::SetIsDirty(isDirty);
    }
    bool IsDirty() const override { return m_isDirty; }

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        if (HIWORD(wParam) == EN_CHANGE && !m_isShowing)
            SetIsDirty(true);
        return QVxStylesPropertyPage::OnCommand(wParam, lParam);
    }

private:
    static CString Write(double number) { return FormatText(L"%g", {number}); }

    const std::vector<int> m_fields;
    const FindFault m_findFault;
    std::vector<double> m_shown;
    bool m_isShowing = false; // a style's values, which is no edit
    bool m_isDirty = false;
};

class AssetSheet : public QVxStylesPropertySheet
{
public:
    AssetSheet(UINT templateId, std::vector<int> fields, NumbersPage::FindFault findFault)
        : m_page(templateId, std::move(fields), std::move(findFault))
    {
        AddPage(&m_page);
    }

    void InitPages() override
    {
        const auto style = TQuRefCast<ZOxTavrineStyleBase>(m_style);
        if (style && style->GetAsset() && m_page.m_hWnd)
            m_page.Show(Read(style->GetAsset()));
        SetIsDirty(false);
    }

    bool IsWorthSaving() override
    {
        const auto style = TQuRefCast<ZOxTavrineStyleBase>(m_style);
        return IsDirty() && style && m_page.GetNumbers() != Read(style->GetAsset());
    }

    JAxResult DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data) override
    {
        const KUxTavrineAssetPtr asset = TQuRefCast<ZOxTavrineStyleBase>(data.m_style)->GetAsset();
        const KUxTavrineAssetPtr copy = asset->DeepClone();
        if (const std::vector<double> numbers = m_page.GetNumbers(); numbers != Read(asset))
            Write(copy, numbers);
        if (data.m_kind != QVxStylesRequestData::SaveEdits)
            copy->SetUIName(data.m_name);
        TQuRef<ZOxTavrineStyleBase> result;
        const auto execute = [&](const auto& request) {
            const JAxResult executed = document->ProcessChangeRequest(*request);
            result = request->GetStyle();
            return executed;
        };
        JAxResult executed;
        if (data.m_kind == QVxStylesRequestData::NewStyle) {
            copy->SetLibraryId({});
            executed = execute(MakeCounted<QVxCreateTavrineStyleReq>(data.m_style->GetCollectionName(), L"", copy));
        } else {
            QVxTavrineStyleData changes{asset};
            KUxTavrineUtil::GetAssetPropDataSet(asset, copy, changes.oldSet, changes.newSet);
            executed = execute(MakeEditRequest(asset->GetUIName(), changes));
        }
        if (executed.IsError())
            return executed;
        m_style = data.m_style = result;
        SetIsDirty(false);
        return executed;
    }

protected:
    virtual std::vector<double> Read(const KUxTavrineAssetPtr& asset) const = 0;
    virtual void Write(const KUxTavrineAssetPtr& asset, const std::vector<double>& numbers) const = 0;
    virtual SmartPtr<QVxEditTavrineStyleReq> MakeEditRequest(const std::wstring& name,
                                                             const QVxTavrineStyleData& changes) const = 0;

    NumbersPage m_page;
};

class AppearanceSheet : public AssetSheet
{
public:
    AppearanceSheet()
        : AssetSheet(IDD_APPEARANCE_PAGE, {IDC_APPEARANCE_RED, IDC_APPEARANCE_GREEN, IDC_APPEARANCE_BLUE}, &FindFault)
    {
    }

private:
    static constexpr double kBrightest = 255;

    static std::wstring FindFault(double channel)
    {
        CString fault;
        if (channel < 0 || channel > kBrightest)
            fault.Format(IDS_ENTER_NUMBER_BETWEEN, 0.0, kBrightest);
        return fault;
    }
    std::vector<double> Read(const KUxTavrineAssetPtr& asset) const override
    {
        const JOxColor color = KUxTavrineUtil::GetAppearanceColor(asset);
        return {std::round(color.red * kBrightest), std::round(color.green * kBrightest),
                std::round(color.blue * kBrightest)};
    }
    void Write(const KUxTavrineAssetPtr& asset, const std::vector<double>& numbers) const override
    {
        const auto channel = [&](size_t i) { return float(numbers[i] / kBrightest); };
        KUxTavrineUtil::SetAppearanceColor(asset, {channel(0), channel(1), channel(2)});
    }
    SmartPtr<QVxEditTavrineStyleReq> MakeEditRequest(const std::wstring& name,
                                                     const QVxTavrineStyleData& changes) const override
    {
        return MakeCounted<QVxEditRendStyleReq>(name, changes);
    }
};

class MaterialSheet : public AssetSheet
{
public:
    MaterialSheet() : AssetSheet(IDD_MATERIAL_PAGE, {IDC_MATERIAL_STYLE_DENSITY}, &FindFault) {}

private:
    static std::wstring FindFault(double density)
    {
        return density > 0 ? std::wstring() : JAxUtil::LoadJAxMessage(MSG_MATERIAL_WITHOUT_DENSITY);
    }
    std::vector<double> Read(const KUxTavrineAssetPtr& asset) const override
    {
        return {KUxTavrineUtil::GetDensity(asset)};
    }
    void Write(const KUxTavrineAssetPtr& asset, const std::vector<double>& numbers) const override
    {
        KUxTavrineUtil::SetDensity(asset, numbers.front());
    }
    SmartPtr<QVxEditTavrineStyleReq> MakeEditRequest(const std::wstring& name,
                                                     const QVxTavrineStyleData& changes) const override
    {
        return MakeCounted<QVxEditMaterialStyleReq>(name, changes);
    }
};

constexpr int kModels = QOxDocument::PartDocument | QOxDocument::AssemblyDocument;
const StyleType appearances(KUxStylesManager::c_RenderingCollection, MakeStyleSheet<AppearanceSheet>,
                            {.documents = kModels});
const StyleType materials(KUxStylesManager::c_MaterialCollection, MakeStyleSheet<MaterialSheet>,
                          {.documents = kModels, .isActiveAllowed = true});
} // namespace
