// The precision and the tolerances of the notes of chamfers, bends and punches. Tolerances are limits here, or
// deviations from the value that the feature has: whoever opens the dialog says which.
#pragma once

#include "Command/DimensionFormat/NotePrecisionDlg.h"

// Whether the user can type the tolerance, and what it is after the method has changed to the present one. The nominal
// value is that of the feature, the last one that of the tolerance with the previous method.
std::pair<bool, double> DeriveToleranceValue(ZExDimStyle::eTolMethod previous, ZExDimStyle::eTolMethod method,
                                             double nominal, double value, bool usesTolerance, bool isUpper);

class QVxFeatureNotePrecisionDlg : public QVxNotePrecisionDlg
{
public:
    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    QVxFeatureNotePrecisionDlg(const Layout& layout, QVxDimStylesData& data, ZOxSceneDoc* document,
                               CCmdTarget* notifyTarget, bool& isExpanded);

    void OnValueTyped(size_t row) override;
    void EnableControls() override;

    std::vector<double> m_nominal; // of the rows

private:
    struct Tolerance // as the dialog found it, or as it was typed
    {
        ZExDimStyle::eTolMethod method;
        double upper, lower;
    };
    Tolerance Read(const Row& row) const;

    std::vector<Tolerance> m_given; // of the rows
};

class QVxChamferPrecisionAndTolerancesDlg : public QVxFeatureNotePrecisionDlg
{
public:
    QVxChamferPrecisionAndTolerancesDlg(QVxDimStylesData& data, ZOxSceneDoc* document, CCmdTarget* notifyTarget);

    void SetDist1(double value) { m_nominal[0] = value; }
    void SetDist2(double value) { m_nominal[1] = value; }

    // --- For other modules
    void SetAngle(double value) { m_nominal[2] = value; }

private:
    static bool s_bIsExpanded;
};

class QVxBendPrecisionAndTolerancesDlg : public QVxFeatureNotePrecisionDlg
{
public:
    QVxBendPrecisionAndTolerancesDlg(QVxDimStylesData& data, ZOxSceneDoc* document, CCmdTarget* notifyTarget);

    // --- For other modules
    void SetRadius(double value) { m_nominal[0] = value; }
    void SetAngle(double value) { m_nominal[1] = value; }

private:
    static bool s_bIsExpanded;
};

class QVxPunchPrecisionAndTolerancesDlg : public QVxFeatureNotePrecisionDlg
{
public:
    QVxPunchPrecisionAndTolerancesDlg(QVxDimStylesData& data, ZOxSceneDoc* document, CCmdTarget* notifyTarget);

    void SetDepth(double value) { m_nominal[1] = value; }

    // --- For other modules
    void SetAngle(double value) { m_nominal[0] = value; }

private:
    static bool s_bIsExpanded;
};
