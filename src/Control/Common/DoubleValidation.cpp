/*
 * Checks a double against its bounds during a dialog's data exchange. Each check compares, picks
 * the message for an inclusive or exclusive bound and leaves the rest to Fail, which is silent
 * while the controls are being filled.
 */
#include "Control/Common/DoubleValidation.h"

#include "Control/Common/Resources.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "MFC/Dialog.h"

namespace {
void Fail(CDataExchange* exchange, uint32_t messageId, double bound)
{
    if (!exchange->m_bSaveAndValidate)
        return;
    CString text;
    text.Format(L"%.3g", bound);
    AfxMessageBox(JAx::LoadJAxMessage(messageId, text), MB_ICONEXCLAMATION);
    exchange->Fail();
}
} // namespace

void DDV_MinDouble(CDataExchange* exchange, double value, double minimum, bool inclusive)
{
    // An exclusive minimum of 0 refuses 0 itself, an inclusive one takes it.
    if (value < minimum || (!inclusive && value == minimum))
        Fail(exchange, inclusive ? MSG_DOUBLE_TOO_SMALL : MSG_DOUBLE_NOT_ABOVE, minimum);
}

void DDV_MaxDouble(CDataExchange* exchange, double value, double maximum, bool inclusive)
{
    if (value > maximum || (!inclusive && value == maximum))
        Fail(exchange, inclusive ? MSG_DOUBLE_TOO_LARGE : MSG_DOUBLE_NOT_BELOW, maximum);
}

void DDV_RangeDouble(CDataExchange* exchange, double value, double minimum, bool minimumInclusive, double maximum,
                     bool maximumInclusive)
{
    // Fail throws out of the exchange, so a value above the maximum never reaches the second
    // check.
    DDV_MaxDouble(exchange, value, maximum, maximumInclusive);
    DDV_MinDouble(exchange, value, minimum, minimumInclusive);
}
