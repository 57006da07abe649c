using static Vantor.Util.ReachabilityChecker;

namespace Halvik.LocalServer;

/// <summary>The file by which the game tells that the network works.</summary>
sealed class ProbeCalls(GameServer server) : CallGroup(server)
{
    public override Route[] Routes => [Route.Get(TestInternetConnectivityPath, TestFile)];

    static ServerAnswer TestFile(ServerRequest request)
    {
        var answer = ServerAnswer.Text(TestInternetConnectivityExpectedResult);
        answer.Headers[TestInternetConnectivityHeaderKey] = TestInternetConnectivityExpectedHeaderValue;
        return answer;
    }
}
