// While one exists, changes belong to no transaction, even when one is open. No transaction can start or end then.
#pragma once

class TQuUnrecorded
{
public:
    TQuUnrecorded();
    TQuUnrecorded(const TQuUnrecorded&) = delete;
    TQuUnrecorded& operator=(const TQuUnrecorded&) = delete;
    ~TQuUnrecorded();

private:
    bool m_wasBusy;
};
