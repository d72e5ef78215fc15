#include "core/at_work.h"

void MustBeAtWork(const LoginState &login)
{
    if (login.OperatorRightsGroup == stoppedGroup)
        throw Error("操作员[" + login.OperatorName + "]已经停用，不能继续操作！");
}
