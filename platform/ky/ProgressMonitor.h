// Hears how far a long operation of the model is, and can stop it.
#pragma once

class KYxProgressMonitor
{
public:
    virtual ~KYxProgressMonitor() = default;
    virtual void ReportStage(int stage) = 0; // 0: it begins
    virtual void SetRange(int minimum, int maximum) = 0;
    virtual void SetPos(int position) = 0;
    virtual bool IsCanceled() = 0;
};
