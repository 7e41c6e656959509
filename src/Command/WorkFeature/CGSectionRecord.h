// Triad and toolbar of tools that place a section of the view. Its plane is moved or turned, and the toolbar offers
// what else there is to choose: the tool decides what that does.
#pragma once

#include "Command/WorkFeature/CGTriadRecord.h"
#include "pkge232/Curves3d.h"

class QVxCGSectionRecord : public QVxCGTriadRecord
{
public:
    using QVxCGTriadRecord::QVxCGTriadRecord;

    using QVxCGTriadRecord::BuildTriad;
    void BuildTriad(const PkGePlane& section, const PkGeMatrix3d& offset); // of a section that is there already
    void OnClickTriad(const WAxTriadZone& zone);                           // the user turns about that axis now

    std::wstring GetValueText() const override;

    void UpdateOKContinueButtons(bool showOk, bool showContinue);
    void UpdateCapPreviewButton(bool isChecked);
    // Null leaves the choice as it is.
    void UpdateQurterSwitchButtons(bool show, const bool* isThreeQuarter, const bool* isSecondPlane);

protected:
    const wchar_t* GetLayout() const override;
    WAxTriadTypes::EHotZone GetValueZone() const override;
    void LoadLayout() override;
    void OnClicked(const std::wstring& item) override;
    void OnChecked(const std::wstring& item) override;

private:
    bool IsOn(const wchar_t* item, ZOxMiniToolbar::EInfoType info) const;
    void ShowChoice(const wchar_t* first, const wchar_t* second, bool isSecond);
    void SwitchRotation(bool isRotation);
};
