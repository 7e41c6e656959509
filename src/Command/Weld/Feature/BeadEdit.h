// The value fields of the dialogs that make welds.
#pragma once

#include "Command/Weld/WeldData.h"
#include "Control/ValueEntry/RealEditCtrl.h"

// What a field shows, and between which limits its value lies.
struct QVxBeadField
{
    UINT id;
    const wchar_t* recentName; // under which recent values are kept
    uint32_t name;             // a message
    KYxWeldValue value;
    CString (QVxWeldData::*get)() const;
    void (QVxWeldData::*set)(const CString&);
    double lowest;
    bool isLowestAllowed, isEmptyAllowed;
};

class QVxBeadEdit : public QVxRealEditCtrl
{
public:
    QVxBeadEdit(const QVxBeadField& field, QVxWeldData& data, const KYxUnitComplex& unit);

    const QVxBeadField& GetField() const { return *m_field; }
    void SetField(const QVxBeadField& field);      // it shows another value from now on
    void SetFieldName(uint32_t message);           // what its tool tip and messages call it
    void EditParameterOf(const KYxWeldSide& weld); // instead of a value of its own
    void Show();                                   // what the data say
    void ShowResult();                             // the same without a name that the user has typed
    void Store() { (m_data.*m_field->set)(GetValueText()); }

    bool ParseCurrentValue(double& value) override;
    bool AreUnitsValid(std::wstring* message) override;

private:
    CString GetTextWithoutNewNames() const;
    CString GetStored() const { return (m_data.*m_field->get)(); }

    const QVxBeadField* m_field;
    QVxWeldData& m_data;
};
