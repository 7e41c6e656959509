// The dialogs in which the user says how the navigation tools look and work.
#pragma once

#include "MFC/Dialog.h"
#include "VO/ZorloPreferences.h"

class VOxViewCubePrefDlg : public CDialog
{
public:
    explicit VOxViewCubePrefDlg(const VOxZorloViewCubePreferences& preferences);

    const VOxZorloViewCubePreferences& GetPreferences() const { return m_preferences; }

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* exchange) override;

private:
    VOxZorloViewCubePreferences m_preferences;
};

// Changes the preferences that it is given when it ends with OK.
class SteeringWheelPrefDlg : public CDialog
{
public:
    explicit SteeringWheelPrefDlg(VOxZorloSteeringWheelPreferences& preferences, CWnd* parent = nullptr);

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    VOxZorloSteeringWheelPreferences& m_preferences;
};
