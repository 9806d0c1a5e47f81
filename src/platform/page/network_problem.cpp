#include "platform/page/network_problem.h"

QString NetworkProblem::refused(int status)
{
    if (status == 404 || status == 410)
        return QString("The server has no such page (%1).").arg(status);
    if (status == 401 || status == 403)
        return QString("The server does not let you in (%1).").arg(status);
    if (status == 407)
        return QString("The proxy of your network asks for a password (%1).").arg(status);
    if (status >= 500)
        return QString("The server has a fault (%1). It may work again later.").arg(status);
    return QString("The server refused the request (%1).").arg(status);
}
