/*
 * Defines the run-time class information that the page's DECLARE_DYNAMIC only declares.
 */
#include "Pravik/PropertyPage.h"

IMPLEMENT_DYNAMIC(QojPropertyPage, CPropertyPage)
