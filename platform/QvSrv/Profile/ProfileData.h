// The profile of what transactions have computed, as a tree for those who look at it. It keeps nothing of the records
// that it was built from, so these may be cleared meanwhile.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "Windows/Types.h"
#include "tqu/DumpProfile.h"
#include "tqu/Interface.h"

class IDumpObj;
class TQuTempDumpObj;

class QVxProfileData
{
public:
    // The runs are one computation, or with `isByObject` all of the same object.
    QVxProfileData(const std::vector<const DumpProfile::Record*>& runs, std::wstring label);
    QVxProfileData(const QVxProfileData&) = delete;
    QVxProfileData& operator=(const QVxProfileData&) = delete;
    virtual ~QVxProfileData();

    std::wstring label;
    uint32_t nodeId = 0;
    double share = 0; // of the whole time, 0 to 1
    bool isHot = false;
    std::vector<std::unique_ptr<QVxProfileData>> children;

    virtual UINT GetIconId() const; // 0: that of the object in the browser
    virtual std::wstring GetDisplayText(bool isByObject, bool showsTime) const;
    virtual const IDumpObj* GetDumpObject() const; // null when there is nothing to tell, or the object is gone
    virtual bool ExpectsObject() const { return !m_type.empty(); }
    virtual std::wstring GetXmlName() const { return m_type.empty() ? L"Transaction" : m_type; }
    virtual double GetTime() const { return m_seconds; }
    virtual std::wstring GetTimeText() const;
    virtual bool IsAlert() const { return m_error.IsError(); }

    TQuRef<TQuIDed> GetObj() const { return m_object; }
    bool GetTextColorOverride(COLORREF& normal, COLORREF& selected) const;
    std::wstring GetTooltip(bool isByObject) const;
    std::wstring GetExtraInformation() const { return m_error.IsError() ? m_error.GetString() : std::wstring(); }

private:
    std::wstring m_type; // empty for a transaction
    TQuRef<TQuIDed> m_object;
    double m_seconds = 0;
    size_t m_runCount;
    JAxResult m_error; // of the last run that failed
    bool m_isPreview;
    mutable std::unique_ptr<TQuTempDumpObj> m_dump;
};

// A step that made a body or changed one.
class QVxVYxBODYLogProfileData : public QVxProfileData
{
public:
    using QVxProfileData::QVxProfileData;

    VYxBODY body; // as it was then; empty when results weren't kept
};

class QOxDumpProfileUtil : public QOxStaticInterface
{
public:
    virtual void SetFirstOption(bool isOn) = 0; // whether bodies are kept from now on
    virtual bool GetFirstOption() const = 0;
    virtual void SetSecondOption(bool isOn) = 0; // whether previews are recorded from now on
    virtual bool GetSecondOption() const = 0;
    // By transactions, or by the objects that were computed. What took less than this share of the time is left out;
    // −1: nothing. Null when nothing has been recorded.
    virtual std::unique_ptr<QVxProfileData> BuildProfile(bool isByObject, double threshold) const = 0;
};

constexpr JAxGUID JAxGuidForQOxDumpProfileUtil = JAxGUID::FromName("QOxDumpProfileUtil");
