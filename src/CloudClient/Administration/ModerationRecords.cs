using System.Text.Json.Serialization;

namespace Pelmora.CloudClient.Administration;

/// <summary>The answer of the text moderation, which has names of its own on the wire.</summary>
public sealed class HiveTaskResponse
{
    public string? Id { get; set; }
    public int Code { get; set; }
    [JsonPropertyName("project_id")] public int ProjectId { get; set; }
    [JsonPropertyName("created_on")] public DateTime CreatedOn { get; set; }
    [JsonPropertyName("from_cache")] public bool FromCache { get; set; }
    public List<HiveTaskStatusContainer>? Status { get; set; }
}

public sealed class HiveTaskStatusContainer
{
    public HiveTaskStatus? Status { get; set; }
    public HiveTextModerationResponse? Response { get; set; }
}

public sealed class HiveTaskStatus
{
    public string? Code { get; set; }
    public string? Message { get; set; }
}

public sealed class HiveTextModerationResponse
{
    public HiveTextModerationInput? Input { get; set; }
    [JsonPropertyName("moderated_classes")] public List<string>? ModeratedClasses { get; set; }
    public string? Language { get; set; }
    [JsonPropertyName("text_filters")] public List<HiveTextModerationTextFilter>? TextFilters { get; set; }
    [JsonPropertyName("pii_entities")] public List<HiveTextModerationPiiEntity>? PiiEntities { get; set; }
    public List<HiveTextModerationUrl>? Urls { get; set; }
    public List<HiveTextModerationResponseOutput>? Output { get; set; }
}

public sealed class HiveTextModerationInput
{
    public string? Hash { get; set; }
    [JsonPropertyName("inference_client_version")] public string? InferenceClientVersion { get; set; }
    public string? Model { get; set; }
    [JsonPropertyName("model_version")] public int ModelVersion { get; set; }
    public string? Text { get; set; }
    public string? Id { get; set; }
    [JsonPropertyName("created_on")] public DateTime CreatedOn { get; set; }
    [JsonPropertyName("user_id")] public int UserId { get; set; }
    [JsonPropertyName("project_id")] public int ProjectId { get; set; }
    public float Charge { get; set; }
}

public sealed class HiveTextModerationResponseOutput
{
    public float Time { get; set; }
    [JsonPropertyName("start_char_index")] public int StartCharIndex { get; set; }
    [JsonPropertyName("end_char_index")] public int EndCharIndex { get; set; }
    public List<HiveTextModerationClassResult>? Classes { get; set; }
}

public sealed class HiveTextModerationClassResult
{
    public string? Class { get; set; }
    public int Score { get; set; }
}

public sealed class HiveTextModerationTextFilter
{
    public string? Value { get; set; }
    [JsonPropertyName("start_index")] public int StartIndex { get; set; }
    [JsonPropertyName("end_index")] public int EndIndex { get; set; }
    public string? Type { get; set; }
}

public sealed class HiveTextModerationPiiEntity
{
    public string? Value { get; set; }
    [JsonPropertyName("start_index")] public int StartIndex { get; set; }
    [JsonPropertyName("end_index")] public int EndIndex { get; set; }
    public string? Type { get; set; }
}

public sealed class HiveTextModerationUrl
{
    public string? Value { get; set; }
    [JsonPropertyName("base_domain")] public string? BaseDomain { get; set; }
    [JsonPropertyName("start_index")] public int StartIndex { get; set; }
    [JsonPropertyName("end_index")] public int EndIndex { get; set; }
}
