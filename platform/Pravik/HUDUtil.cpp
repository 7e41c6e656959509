/*
 * Defines the one pointer through which the application's answers are reached; it is null until
 * set.
 */
#include "Pravik/HUDUtil.h"

QOxQojHUDUtil* QOxQojHUDUtil::m_pInstance = nullptr;
