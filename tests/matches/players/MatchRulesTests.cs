/*
 * Feeds title data to the server variables and checks that good values are taken and missing or
 * unusable ones fall back to defaults.
 */
using Game;

namespace Tests.OfPlayers;

public class MatchRulesTests : EngineTest
{
    [TestCase("", "80 80 30  200")]
    [TestCase("maxPlayers=40 maxTeams=20 respawnDelay=7.5 scriptPassword=open Engrams={\"CurrencyDropRate\":90}", "40 20 7.5 open 90")]
    [TestCase("maxPlayers=many maxTeams=0 respawnDelay=NaN Engrams=often", "80 80 30  200")]
    [TestCase("CurrencyDropRate=90 Engrams={}", "80 80 30  200")]
    public void RulesComeFromTheTitleDataOrHaveTheirDefaults(string data, string expected)
    {
        // Splits at the first equals sign only; spaces part the pairs, so no value may contain
        // one.
        var pairs = data.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static pair => pair.Split('=', 2));
        SkirmoraServerVars.InitializeServerVars(pairs.ToDictionary(static pair => pair[0], static pair => pair[1]));
        var vars = SkirmoraServerVars.vars;
        var rules = $"{vars.maxPlayers} {vars.maxTeams} {vars.respawnDelay} {vars.scriptPassword} {vars.engramDropRate}";
        // The variables are static: defaults return before the assertion can throw.
        SkirmoraServerVars.InitializeServerVars(new Dictionary<string, string>());
        Assert.That(rules, Is.EqualTo(expected));
    }
}
