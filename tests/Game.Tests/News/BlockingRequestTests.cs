/*
 * Checks that blocking web requests bring a body to the local server and its answer back, and that
 * a missing answer becomes a response with an error instead of an exception.
 */
using System.Net;
using Halvik.Tests.Mail;
using Vantor.Orvane;
using Vantor.Util;
using Vantor.Util.Net;

namespace Halvik.Tests.News;

public sealed class BlockingRequestTests : MailTest
{
    const string Address = ServerSettings.InsideAddress + MortvaleAd.Path;

    public BlockingRequestTests() => SwitchOn();

    [Fact]
    public void Both_transports_carry_a_body_there_and_back()
    {
        // One request is built directly and the other comes from Create. Both go through the same
        // steps, so they must agree on status, headers and body.
        foreach (var request in (VantorWebRequest[])[new SystemWebRequest(Address), VantorWebRequest.Create(Address)])
        {
            request.Method = "POST";
            request.GetRequestStream().Write(OrvaneWire.WriteRequest(static output => output.WritePairs([new("adPoint", "house")])));
            using var response = request.GetResponse();
            Assert.Equal((HttpStatusCode.OK, "application/json"), (response.StatusCode, response.Headers["content-type"]));
            Assert.Contains("ad_pike", new StreamReader(response.GetResponseStream()).ReadToEnd());
        }
    }

    [Fact]
    public void No_answer_is_status_400()
    {
        Network.Condition = NetworkCondition.Down;
        Assert.NotEmpty(VantorWebRequest.Create(Address).GetResponse().Error);
        // Without the bridge there is nothing to carry the request, yet GetResponse still has to
        // return something that callers can read a status from.
        NativeBridge.Instance = null;
        Assert.Equal(HttpStatusCode.BadRequest, VantorWebRequest.Create(Address).GetResponse().StatusCode);
    }
}
