namespace Pelmora.CloudClient.Matches;

/// <summary>Brings players together: matches, the queue for them, and the hosts of their rooms.</summary>
public sealed class MatchesSdk(IKCloudClient client)
{
    public Task<ApplicationMatchDto?> CreateMatch(int appId, MatchCreateRequestDto request) =>
        client.Request<ApplicationMatchDto>($"api/v1/applications/{appId}/matches/create", request);

    public Task<ApplicationMatchDto?> UpdateMatch(int appId, int matchId, MatchUpdateRequestDto request) =>
        client.Request<ApplicationMatchDto>($"api/v1/applications/{appId}/matches/{matchId}/update", request);

    public Task<MatchQueryResponseDto?> QueryMatches(int appId, MatchQueryRequestDto request) =>
        client.Request<MatchQueryResponseDto>($"api/v1/applications/{appId}/matches/query", request);

    public Task AssignMatchRoomHost(int appId, int matchId, MatchAssignRoomHostRequestDto request) =>
        client.Request($"api/v1/applications/{appId}/matches/{matchId}/assignRoomHost", request);

    public Task UnassignMatchRoomHost(int appId, int matchId) =>
        client.Request($"api/v1/applications/{appId}/matches/{matchId}/unassignRoomHost");

    public Task<ApplicationMatchDto?> FillRemainingSlotsWithAi(int appId, int matchId) =>
        client.Request<ApplicationMatchDto>($"api/v1/applications/{appId}/matches/{matchId}/fillRemainingSlotsWithAi");

    public Task DisposeMatch(int appId, int matchId) => client.Request($"api/v1/applications/{appId}/matches/{matchId}/dispose");

    public Task AssignMatchRoomConnectionDetails(int appId, int matchId, MatchAssignRoomConnectionDetailsRequestDto request) =>
        client.Request($"api/v1/applications/{appId}/matches/{matchId}/assignRoomConnectionDetails", request);

    public Task<ApplicationMatchDto?> MatchRemoveMatchPlayers(int appId, int matchId, MatchRemovePlayersRequestDto request) =>
        client.Request<ApplicationMatchDto>($"api/v1/applications/{appId}/matches/{matchId}/removePlayers", request);

    public Task<ApplicationRoomHostDto?> RegisterMatchRoomHost(int appId, MatchRoomHostRegisterRequestDto request) =>
        client.Request<ApplicationRoomHostDto>($"api/v1/applications/{appId}/matches/roomhosts/register", request);

    public Task UpdateMatchRoomHostStatistics(int appId, int roomHostId, MatchRoomHostStatisticUpdateRequestDto request) =>
        client.Request($"api/v1/applications/{appId}/matches/roomhosts/{roomHostId}/update", request);

    public Task DeregisterMatchRoomHost(int appId, int roomHostId) =>
        client.Request($"api/v1/applications/{appId}/matches/roomhosts/{roomHostId}/deregister");

    public Task DeleteMatchRoomHost(int appId, int roomHostId) =>
        client.Request($"api/v1/applications/{appId}/matches/roomhosts/{roomHostId}/delete");

    public Task<List<ApplicationRoomHostDto>?> QueryRoomHosts(int appId, MatchRoomHostQueryRequestDto request) =>
        client.Request<List<ApplicationRoomHostDto>>($"api/v1/applications/{appId}/matches/roomhosts", request);

    public Task<MatchRequestQueryResponseDto?> QueryMatchRequests(int appId, MatchRequestQueryDto request) =>
        client.Request<MatchRequestQueryResponseDto>($"api/v1/applications/{appId}/matchrequests/query", request);

    public Task<ApplicationMatchDto?> FulfillMatchRequest(int appId, int matchRequestId, MatchRequestFulfillRequestDto request) =>
        client.Request<ApplicationMatchDto>($"api/v1/applications/{appId}/matchrequests/{matchRequestId}/fulfill", request);

    public Task<ApplicationMatchDto?> CreateAndJoinMatch(int appId, MatchCreateRequestDto request) =>
        client.Request<ApplicationMatchDto>($"api/v1/applications/{appId}/matches/createAndJoin", request);

    public Task<ApplicationMatchDto?> FetchMatchDetails(int appId, int matchId) =>
        client.Request<ApplicationMatchDto>($"api/v1/applications/{appId}/matches/{matchId}");

    public Task<ApplicationMatchDto?> AcceptMatch(int appId, int matchId) =>
        client.Request<ApplicationMatchDto>($"api/v1/applications/{appId}/matches/{matchId}/accept");

    public Task<ApplicationMatchDto?> RejectMatch(int appId, int matchId) =>
        client.Request<ApplicationMatchDto>($"api/v1/applications/{appId}/matches/{matchId}/reject");

    public Task<ApplicationMatchDto?> JoinMatch(int appId, int matchId) =>
        client.Request<ApplicationMatchDto>($"api/v1/applications/{appId}/matches/{matchId}/join");

    public Task<ApplicationMatchDto?> LeaveMatch(int appId, int matchId) =>
        client.Request<ApplicationMatchDto>($"api/v1/applications/{appId}/matches/{matchId}/leave");

    public Task<ApplicationMatchRequestDto?> QueueForMatch(int appId, MatchQueueRequestDto request) =>
        client.Request<ApplicationMatchRequestDto>($"api/v1/applications/{appId}/matchrequests/queue", request);

    public Task<ApplicationMatchRequestDto?> FetchMatchRequestById(int appId, int matchRequestId) =>
        client.Request<ApplicationMatchRequestDto>($"api/v1/applications/{appId}/matchrequests/{matchRequestId}");

    public Task<ApplicationMatchRequestDto?> CancelMatchRequestById(int appId, int matchRequestId) =>
        client.Request<ApplicationMatchRequestDto>($"api/v1/applications/{appId}/matchrequests/{matchRequestId}/cancel");
}
