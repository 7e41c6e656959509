/*
 * Keeps the current context in one static pointer, which the constructor sets and the destructor
 * clears.
 */
#include "QvSrv/ClientContext.h"

namespace {
QVxKAxClientContext*& Current()
{
    static QVxKAxClientContext* context = nullptr;
    return context;
}
} // namespace

QVxKAxClientContext* QVxKAxClientContext::Get()
{
    return Current();
}

QVxKAxClientContext::QVxKAxClientContext()
{
    Current() = this;
}

QVxKAxClientContext::~QVxKAxClientContext()
{
    // A context made later may have taken over; its entry must stay.
    if (Current() == this)
        Current() = nullptr;
}
